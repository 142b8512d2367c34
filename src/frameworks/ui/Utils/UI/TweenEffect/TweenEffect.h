#pragma once

#include "engine/graphics/SpriteRenderer.h"
#include "engine/tween/Tween.h"
#include "engine/ui/RectTransform.h"
#include "frameworks/ui/UIAnimation/UIAnimation.h"

namespace Sorvani::Utils {

// Base of effects that run by themselves while their object is active.
class TweenEffect : public engine::Component {
  COMPONENT(TweenEffect)
protected:
  // From the beginning, whatever ran before.
  void Restart();
  virtual engine::Tween Begin() = 0;
  virtual void Rest() {}  // how it looks when the effect is off

  void OnEnable() override { Restart(); }
  void OnDisable() override;

private:
  engine::Tween _tween;
};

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

// The same for anchored positions.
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
