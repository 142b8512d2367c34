#pragma once

#include "engine/scene/SceneEvent.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "frameworks/ui/Utils/UI/TweenEffect/TweenEffect.h"

namespace Orvo::UI {

// Fades pictures and texts to and fro.
class UIFadeEffect : public engine::Component {
  COMPONENT(UIFadeEffect)
public:
  engine::SceneEvent OnFinishFadeEffect;

  void Show();
  void Reset();  // all fully visible
  bool ResetOnComplete() const { return _resetOnComplete; }

protected:
  void OnEnable() override;
  void OnDisable() override { _tweener.Kill(); }

private:
  void SetAlpha(float alpha);

  bool _resetOnComplete = true;
  std::vector<engine::Ref<engine::Graphic>> _imageTargets, _textTargets;
  float _fadeDuration = 0.8f, _fadeFrom = 1, _fadeTo = 0.5f;
  int _loops = -1;
  bool _playOnEnable = true;

  engine::Tween _tweener;
  float _alpha = 1;
};

// Throbs a few times when it is told to.
class UIPunchScaleLimitCountEffect : public engine::Component {
  COMPONENT(UIPunchScaleLimitCountEffect)
public:
  void ShowEffect();

private:
  float _duration = 0.5f;
  int _loopCount = 2;
  engine::Vector3 _originScale{1, 1, 1}, _punch{0.1f, 0.1f, 1};

  engine::Tween _tween;
};

// Base of the two that shake an element by turning it.
class UIShakeBase : public engine::Component {
  COMPONENT(UIShakeBase)
public:
  void Play();
  void ForceStop();

protected:
  virtual engine::Tween Begin() = 0;
  void OnEnable() override;
  void OnDisable() override { ForceStop(); }

  float _time = 0.5f;
  bool _isLoop = false, _autoPlay = true;

private:
  engine::Tween _tween;
  std::optional<float> _originAngle;  // while it shakes
};

// At random.
class UIShakeEffect : public UIShakeBase {
  COMPONENT(UIShakeEffect)
protected:
  engine::Tween Begin() override;

private:
  float _shakePower = 10;
};

// A wobble that dies down from 10 to 2 degrees.
class UIShakeNormalEffect : public UIShakeBase {
  COMPONENT(UIShakeNormalEffect)
protected:
  engine::Tween Begin() override;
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

}  // namespace Orvo::UI
