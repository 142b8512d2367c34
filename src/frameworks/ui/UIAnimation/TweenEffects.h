#pragma once

#include <vector>

#include "engine/graphics/Camera.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/scene/SceneEvent.h"
#include "engine/scene/SceneObject.h"
#include "engine/time/Task.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/RectTransform.h"
#include "frameworks/ui/UIAnimation/UIAnimation.h"

// Small effects that move one element by themselves.

namespace Sorvani::Utils {

// Base of effects that move one element, by themselves while it is active or when they are told to.
class TweenEffect : public engine::Component {
  COMPONENT(TweenEffect)
public:
  void Play();  // from the beginning, whatever ran before
  void ForceStop();

protected:
  virtual engine::Tween Begin() = 0;
  virtual void Rest() {}  // how it looks when the effect is off
  virtual bool PlaysByItself() const { return true; }

  void OnEnable() override;
  void OnDisable() override { ForceStop(); }

private:
  engine::Tween _tween;
};

// What moves for ever.

// To and fro between two anchored positions.
class UIMoveLoopEffect : public TweenEffect {
  COMPONENT(UIMoveLoopEffect)
protected:
  engine::Tween Begin() override;

private:
  engine::Ref<engine::RectTransform> _rTrans;
  engine::Vector2 _fromPos, _endPos;
  float _time = 0.5f;
};

// Turns for ever.
class UIRotateLoopEffect : public TweenEffect {
  COMPONENT(UIRotateLoopEffect)
protected:
  engine::Tween Begin() override;

private:
  engine::Ref<engine::RectTransform> _rTrans;
  engine::Vector3 _initEulers, _rotationEulers;
  float _timePerCycle = 0.5f;
  Orvo::UI::Animation::RotateMode _mode = Orvo::UI::Animation::RotateMode::Shortest;
  engine::LoopType _loopType = engine::LoopType::Restart;
};

// Fades a sprite to and fro.
class SpriteRendererFadeEffect : public engine::Component {
  COMPONENT(SpriteRendererFadeEffect)
public:
  void Play();

protected:
  void OnEnable() override { Play(); }
  void OnDisable() override;

private:
  engine::Ref<engine::SpriteRenderer> _spriteRenderer;
  float _duration = 0.5f, _delay = 0;
  float _from = 1, _to = 0;
};

}  // namespace Sorvani::Utils

namespace Orvo::UI {

using Sorvani::Utils::TweenEffect;

// Fades pictures and texts to and fro.
class UIFadeEffect : public TweenEffect {
  COMPONENT(UIFadeEffect)
public:
  engine::SceneEvent OnFinishFadeEffect;

  void Show() { Play(); }
  void Reset() { SetAlpha(1); }  // all fully visible
  bool ResetOnComplete() const { return _resetOnComplete; }

protected:
  engine::Tween Begin() override;
  bool PlaysByItself() const override { return _playOnEnable; }

private:
  void SetAlpha(float alpha);

  bool _resetOnComplete = true;
  std::vector<engine::Ref<engine::Graphic>> _imageTargets, _textTargets;
  float _fadeDuration = 0.8f, _fadeFrom = 1, _fadeTo = 0.5f;
  int _loops = -1;
  bool _playOnEnable = true;

  float _alpha = 1;
};

// Grows and shrinks.
class UIScaleLoopEffect : public TweenEffect {
  COMPONENT(UIScaleLoopEffect)
protected:
  engine::Tween Begin() override;
  void Rest() override { Owner()->SetLocalScale(originScale); }

private:
  engine::Vector3 originScale{1, 1, 1}, targetScale{1.1f, 1.1f, 1};
  float time = 0.5f;
  engine::Ease ease = engine::Ease::Linear;
};

// Throbs.
class UIPunchScaleEffect : public TweenEffect {
  COMPONENT(UIPunchScaleEffect)
protected:
  engine::Tween Begin() override;
  void Rest() override { Owner()->SetLocalScale(originScale); }

private:
  engine::Vector3 originScale{1, 1, 1}, punch{0.1f, 0.1f, 1};
  float time = 0.5f;
};

// Throbs a few times when it is told to.
class UIPunchScaleLimitCountEffect : public TweenEffect {
  COMPONENT(UIPunchScaleLimitCountEffect)
public:
  void ShowEffect() { Play(); }

protected:
  engine::Tween Begin() override;
  void Rest() override { Owner()->SetLocalScale(_originScale); }
  bool PlaysByItself() const override { return false; }

private:
  float _duration = 0.5f;
  int _loopCount = 2;
  engine::Vector3 _originScale{1, 1, 1}, _punch{0.1f, 0.1f, 1};
};

}  // namespace Orvo::UI

namespace Sorvani::Utils {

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
