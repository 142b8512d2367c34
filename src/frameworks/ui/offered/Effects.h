#pragma once

#include <optional>

#include "engine/scene/SceneEvent.h"
#include "engine/scene/SceneObject.h"
#include "engine/time/Task.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "frameworks/ui/UIAnimation/TweenEffects.h"
#include "frameworks/ui/UIAnimation/UIAnimation.h"
#include "frameworks/ui/UIAnimation/UIShowable.h"
#include "frameworks/ui/UIHelpers.h"

// Small effects, and panels that slide.

namespace Sorvani::Utils {

// To and fro between two local places.
class MoveLoopEffect : public TweenEffect {
  COMPONENT(MoveLoopEffect)
protected:
  engine::Tween Begin() override;

private:
  engine::Ref<engine::SceneObject> _trans;
  engine::Vector2 _fromPos, _endPos;
  float _time = 0.5f;
  engine::Ease _ease = engine::Ease::Linear;
};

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

}  // namespace Sorvani::Utils

namespace Orvo::UI {

// Trembles in its place. Where it is when it is switched off, it stays.
class UIShakePosEffect : public TweenEffect {
  COMPONENT(UIShakePosEffect)
protected:
  engine::Tween Begin() override;

private:
  float _shakePower = 10;
  int _shakeVibrato = 5;
  float _time = 0.5f;
};

// Base of the two that shake an element by turning it.
class UIShakeBase : public TweenEffect {
  COMPONENT(UIShakeBase)
protected:
  engine::Tween Begin() final;
  virtual engine::Tween Shake() = 0;
  void Rest() override;
  bool PlaysByItself() const override { return _autoPlay; }

  float _time = 0.5f;
  bool _isLoop = false, _autoPlay = true;

private:
  std::optional<float> _originAngle;  // while it shakes
};

// Turns at random.
class UIShakeEffect : public UIShakeBase {
  COMPONENT(UIShakeEffect)
protected:
  engine::Tween Shake() override;

private:
  float _shakePower = 10;
};

// A wobble that dies down from 10 to 2 degrees.
class UIShakeNormalEffect : public UIShakeBase {
  COMPONENT(UIShakeNormalEffect)
protected:
  engine::Tween Shake() override;
};

// A side panel that slides in from its first place while it fades in. Whoever plays it owns the sequences.
class UIMoveToEffect : public engine::Component {
  COMPONENT(UIMoveToEffect)
public:
  void ShowInstantFadeIn(bool left);
  void ShowInstantFadeOut();
  engine::Sequence PlayMoveFadeIn(bool left);
  engine::Sequence PlayMoveFadeOut();

private:
  engine::Sequence MoveAndFade(engine::Vector2 place, float alpha);

  engine::Ref<engine::RectTransform> _rectTrans;
  engine::Ref<engine::CanvasGroup> _canvasGr;
  engine::Vector2 _initPos, _moveToPosLeft, _moveToPosRight;
  float _time = 0.3f;
};

// A mark for elements whose animations belong together.
class ListUIAnimationComponent : public engine::Component {
  COMPONENT(ListUIAnimationComponent)
};

// Shows and hides its own element, and can keep it moving in a loop. Its object needs a canvas. A fresh one
// counts as being shown: Show works after the first Hide.
class UIAnimationComponent : public UIShowable {
  COMPONENT(UIAnimationComponent)
public:
  bool DeactiveObjectWhenHide = false;  // else only its canvas is switched off
  UIAnimationBehavior ShowBehavior{UI::Animation::AnimationType::Show};
  UIAnimationBehavior HideBehavior{UI::Animation::AnimationType::Hide};
  UIAnimationBehavior LoopBehavior{UI::Animation::AnimationType::Loop};

  void Show() { BeginShow(); }
  void Hide(bool instantHide) { BeginHide(instantHide); }

  void StartLoopAnimation();
  void ResetLoopAnimation();
  void StopLoopAnimation();
  engine::Vector3 CurrentStartPosition() const { return StartPosition; }

protected:
  Parts GetParts() override { return {ShowBehavior, HideBehavior, GetRect(), *this, DeactiveObjectWhenHide}; }
};

}  // namespace Orvo::UI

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

// Slides up and down, and switches a canvas: on from the beginning of a show, off at the end of a hide.
class UITweenAnchorY : public UITweenAnchor {
  COMPONENT(UITweenAnchorY)
public:
  float YShow() const { return _yShow; }
  void SetYShow(float yShow) { _yShow = yShow; }

protected:
  float ShownPlace() const override { return _yShow; }
  float HiddenPlace() const override { return _yHide; }
  engine::Tween SlideTo(float place, float seconds) override;
  void SetDrawn(bool drawn) override;
  void OnWake() override;

private:
  engine::Ref<engine::Canvas> _canvas;
  float _yShow = 0, _yHide = 0;
};

}  // namespace Sorvani::UI
