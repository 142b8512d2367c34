#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/graphics/Camera.h"
#include "engine/time/Task.h"
#include "engine/ui/Canvas.h"
#include "frameworks/core/Utils/ObjectPool/QDObjectPool.h"
#include "game/Runtime/UI/UIFloatingText.h"

namespace Quillora {

// Shows short texts over points of the battle. A screen that wants them has one and lends it to the battle:
// VelmoraBattleManager::SetFloatingTextManager.
class UIFloatingTextManager : public engine::Component {
  COMPONENT(UIFloatingTextManager)
public:
  // After `delay` seconds, over the point that was given now.
  void ShowWorld(engine::Vector3 worldPos, std::string text, float delay = 0, FloatingTextLook look = {});
  void SetWorldCamera(engine::Camera* worldCamera) { _worldCamera = worldCamera; }
  void Return(UIFloatingText* obj);

protected:
  void OnWake() override;

private:
  engine::Task<> ShowLater(engine::Vector3 worldPos, std::string text, float delay, FloatingTextLook look);

  engine::Ref<UIFloatingText> _textTemplate;
  engine::Ref<engine::SceneObject> _container;  // fills the canvas
  engine::Ref<engine::Canvas> _canvas;
  engine::Ref<engine::Camera> _worldCamera;
  std::unique_ptr<Orvo::QDObjectPool<UIFloatingText>> _pool;
};

}  // namespace Quillora
