#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/graphics/Camera.h"
#include "engine/time/Task.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "frameworks/core/Utils/ObjectPool.h"

namespace Orvo::UI {

class FloatingTextManager;

// What may differ from one floating text to the next. A colour that isn't given stays as it was.
struct FloatingTextLook {
  std::optional<engine::Color> TextColor;
  const engine::Sprite* Icon = nullptr;
  std::optional<engine::Color> IconColor;
  std::optional<float> Duration;  // seconds, in place of the template's
};

// A text, maybe with an icon, that rises and fades. Afterwards it goes back to its manager.
class FloatingText : public engine::Component {
  COMPONENT(FloatingText)
public:
  void SetManager(FloatingTextManager* manager);
  // False, and nothing is shown, if the canvas or a reference is missing.
  bool ShowWorld(const engine::Canvas* canvas, const engine::Camera* worldCamera, engine::Vector3 worldPos,
                 const std::string& text, const FloatingTextLook& look);
  bool ShowUI(engine::Vector2 anchoredPos, const std::string& text, const FloatingTextLook& look);

protected:
  void OnWake() override;
  void OnDisable() override;

private:
  void ApplyIcon(const FloatingTextLook& look);
  void PlayTween(float duration);
  void OnTweenComplete();

  engine::Ref<FloatingTextManager> _manager;
  engine::Ref<engine::RectTransform> _root;  // none: its own
  engine::Ref<engine::Label> _labelText;
  engine::Ref<engine::Image> _iconImage;
  engine::Ref<engine::CanvasGroup> _canvasGroup;  // the one on its own object
  engine::Vector2 _moveOffset{0, 80};
  engine::Curve _moveCurve, _fadeCurve;
  float _duration = 0.8f;
  bool _useUnscaledTime = true;
  engine::Tween _sequence;
};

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
