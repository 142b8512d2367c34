#pragma once

#include <memory>
#include <string>

#include "engine/graphics/Camera.h"
#include "engine/time/Task.h"
#include "engine/ui/Canvas.h"
#include "frameworks/core/Utils/ObjectPool/QDObjectPool.h"
#include "frameworks/ui/FloatingText/FloatingText.h"

namespace Orvo::UI {

// Shows short texts over points of the battle. The screen that wants them has one.
class FloatingTextManager : public engine::Component {
  COMPONENT(FloatingTextManager)
public:
  // After `delay` seconds, over the point that was given now.
  void ShowWorld(engine::Vector3 worldPos, std::string text, float delay = 0, FloatingTextLook look = {});
  void SetWorldCamera(engine::Camera* worldCamera) { _worldCamera = worldCamera; }
  void Return(FloatingText* text);

protected:
  void OnWake() override;

private:
  engine::Task<> ShowLater(engine::Vector3 worldPos, std::string text, float delay, FloatingTextLook look);

  engine::Ref<FloatingText> _textTemplate;
  engine::Ref<engine::SceneObject> _container;  // fills the canvas
  engine::Ref<engine::Canvas> _canvas;
  engine::Ref<engine::Camera> _worldCamera;
  std::unique_ptr<QDObjectPool<FloatingText>> _pool;
};

}  // namespace Orvo::UI
