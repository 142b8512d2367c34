#pragma once

#include "engine/graphics/Camera.h"
#include "engine/scene/SceneEvent.h"
#include "engine/time/Task.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"

// Elements that jump over the screen or slide in and out.

namespace Sorvani::Utils {

// Between which of the two, the interface and the world, a thing jumps.
enum class DoJumpType { UIToUI, RealToReal, UIToReal, RealToUI };

// Lets its object jump from one thing to another.
class TransformDoJump : public engine::Component {
  COMPONENT(TransformDoJump)
public:
  DoJumpType Type = DoJumpType::UIToUI;
  engine::Ref<engine::SceneObject> FromTrans, ToTrans;
  engine::Vector3 Offset;  // of the target
  float Duration = 0, Delay = 0;
  engine::SceneEvent OnComplete;

  void Play();  // if both things are set
  void Play(engine::Vector3 fromPos, engine::Vector3 toPos);

protected:
  void OnEnable() override;
  void OnDisable() override { _tweener.Kill(); }

private:
  float _jumpPower = 1;
  int _jumpNumber = 1;
  engine::Ease _jumpEase = engine::Ease::Linear;
  bool _autoPlay = false, _inactiveAfterPlay = true;

  engine::Tween _tweener;
};

// Lets its element jump across the screen.
class RectTransformDoJump : public engine::Component {
  COMPONENT(RectTransformDoJump)
public:
  struct Jump {
    float Duration = 1, Delay = 0;
    int JumpPower = 1, JumpNumber = 1;  // height in world units; arcs on the way
    engine::Ease Ease = engine::Ease::Linear;
    bool InactiveWhenComplete = false;
  };
  // Between places of the world. Completes when it has landed.
  engine::Task<> PlayAsync(engine::Vector2 from, engine::Vector2 to, Jump jump);
  // Between things that two cameras see; none: its own camera.
  engine::Task<> PlayAsync(const engine::SceneObject* from, const engine::SceneObject* to,
                           engine::Camera* fromCam, engine::Camera* toCam, Jump jump);

  engine::Camera* Cam() const { return _cam; }
  void SetCam(engine::Camera* cam) { _cam = cam; }
  engine::RectTransform* RectTransform() const { return _rTrans; }

private:
  engine::Ref<engine::Camera> _cam;
  engine::Ref<engine::RectTransform> _rTrans;
};

}  // namespace Sorvani::Utils

namespace Sorvani::UI {

// Base of panels that slide in and out along one axis. The two don't stop each other's waiting.
class UITweenAnchor : public engine::Component {
  COMPONENT(UITweenAnchor)
public:
  // Complete when the panel has arrived; at once if it is inactive.
  engine::Task<> Show(bool instant) { return Slide(ShownPlace(), instant, true); }
  engine::Task<> Hide(bool instant) { return Slide(HiddenPlace(), instant, false); }

protected:
  virtual float ShownPlace() const = 0;
  virtual float HiddenPlace() const = 0;
  virtual engine::Tween SlideTo(float place, float seconds) = 0;
  virtual void SetDrawn(bool) {}

  void OnDisable() override { engine::Tweens::Kill(_rTrans); }

  engine::Ref<engine::RectTransform> _rTrans;
  float _duration = 0.5f;
  engine::Ease _ease = engine::Ease::Linear;  // of showing

private:
  engine::Task<> Slide(float place, bool instant, bool shows);
};

class UITweenAnchorX : public UITweenAnchor {
  COMPONENT(UITweenAnchorX)
protected:
  float ShownPlace() const override { return _xShow; }
  float HiddenPlace() const override { return _xHide; }
  engine::Tween SlideTo(float place, float seconds) override;

private:
  float _xShow = 0, _xHide = 0;
};

}  // namespace Sorvani::UI
