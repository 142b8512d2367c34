/*
 * Declares loops that don't end by themselves. Three hand their tween to TweenEffect through
 * Begin, while the sprite fade is a plain component that plays when enabled and stops when
 * disabled.
 */
#pragma once

#include "engine/graphics/SpriteRenderer.h"
#include "engine/ui/RectTransform.h"
#include "frameworks/ui/UIAnimation/UIAnimation.h"
#include "frameworks/ui/Utils/UI/TweenEffect/TweenEffect.h"

// What moves for ever.
namespace Sorvani::Utils {

// To and fro between two local places.
class MoveLoopEffect : public TweenEffect {
  COMPONENT(MoveLoopEffect)
protected:
  engine::Tween Begin() override;

private:
  // If none is set, the component's own object moves.
  engine::Ref<engine::SceneObject> _trans;
  engine::Vector2 _fromPos, _endPos;
  // One way only: to and fro takes twice as long, a second by default.
  float _time = 0.5f;
  engine::Ease _ease = engine::Ease::Linear;
};

// The same for anchored positions.
class UIMoveLoopEffect : public TweenEffect {
  COMPONENT(UIMoveLoopEffect)
protected:
  engine::Tween Begin() override;

private:
  // If none is set, the component's own rectangle moves.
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
  // Only z is read of both, in degrees of a flat turn.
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
  // The alpha it returns to when disabled, and the far end of the fade.
  float _from = 1, _to = 0;
};

}  // namespace Sorvani::Utils
