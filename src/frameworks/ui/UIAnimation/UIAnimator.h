#pragma once

#include <string>

#include "engine/base/Callback.h"
#include "frameworks/ui/UIAnimation/UIAnimation.h"
#include "frameworks/ui/UIAnimation/UIShowable.h"

namespace Orvo::UI::Animation {

// Plays stored animations on UI elements.
//
// All tweens count real time, so that screens move while the game stands still. The tweens of one channel and
// one animation type on one element share an id: whoever starts or stops an animation stops just those. The
// callbacks may be none.
class UIAnimator {
public:
  using Callback = engine::Callback<void()>;
  using Rect = engine::RectTransform;
  using Vector3 = engine::Vector3;

  // Coming and going. An instant one sets the end value, also where the channel is disabled.
  static void Move(Rect* target, const UIAnimation& animation, Vector3 start, Vector3 end, bool instantAction,
                   Callback onStart = {}, Callback onComplete = {});
  static void Rotate(Rect* target, const UIAnimation& animation, Vector3 start, Vector3 end,
                     bool instantAction, Callback onStart = {}, Callback onComplete = {});
  static void Scale(Rect* target, const UIAnimation& animation, Vector3 start, Vector3 end,
                    bool instantAction, Callback onStart = {}, Callback onComplete = {});
  static void Fade(Rect* target, const UIAnimation& animation, float start, float end, bool instantAction,
                   Callback onStart = {}, Callback onComplete = {});
  // All four channels, from or to the element's place in the layout: position 0, scale 1, alpha 1. Channels
  // that are disabled go back to what `owner` has stored.
  static void RunShowHideAnimation(Rect* target, const UIAnimation& animation, bool instant,
                                   UIRestValues& owner);

  static Vector3 GetAnimationMoveFrom(Rect* target, const UIAnimation& animation, Vector3 start);
  static Vector3 GetAnimationMoveTo(Rect* target, const UIAnimation& animation, Vector3 start);
  static Vector3 GetAnimationRotateFrom(const UIAnimation& animation, Vector3 start);
  static Vector3 GetAnimationRotateTo(const UIAnimation& animation, Vector3 start);
  static Vector3 GetAnimationScaleFrom(const UIAnimation& animation, Vector3 start);
  static Vector3 GetAnimationScaleTo(const UIAnimation& animation, Vector3 start);
  static float GetAnimationFadeFrom(const UIAnimation& animation, float start);
  static float GetAnimationFadeTo(const UIAnimation& animation, float start);
  // Just outside the root canvas. An element without a canvas of its own has no such place: (0, 0, 0).
  static Vector3 GetToPositionByDirection(Rect* target, const UIAnimation& animation, Vector3 start);
  static Animation::Direction ReverseDirection(Animation::Direction direction);

  // To and fro around the rest value, until stopped.
  static void MoveLoop(Rect* target, const UIAnimation& animation, Vector3 start, Callback onStart = {},
                       Callback onComplete = {});
  static void RotateLoop(Rect* target, const UIAnimation& animation, Vector3 start, Callback onStart = {},
                         Callback onComplete = {});
  static void ScaleLoop(Rect* target, const UIAnimation& animation, Callback onStart = {},
                        Callback onComplete = {});
  static void FadeLoop(Rect* target, const UIAnimation& animation, Callback onStart = {},
                       Callback onComplete = {});

  // A short swing that ends at the rest value.
  static void MovePunch(Rect* target, const UIAnimation& animation, Vector3 start, Callback onStart = {},
                        Callback onComplete = {});
  static void RotatePunch(Rect* target, const UIAnimation& animation, Vector3 start, Callback onStart = {},
                          Callback onComplete = {});
  static void ScalePunch(Rect* target, UIAnimation& animation, Vector3 start, Callback onStart = {},
                         Callback onComplete = {});

  // To another look, which stays: the rest value plus `By`.
  static void MoveState(Rect* target, const UIAnimation& animation, Vector3 start, Callback onStart = {},
                        Callback onComplete = {});
  static void RotateState(Rect* target, const UIAnimation& animation, Vector3 start, Callback onStart = {},
                          Callback onComplete = {});
  static void ScaleState(Rect* target, UIAnimation& animation, Vector3 start, Callback onStart = {},
                         Callback onComplete = {});
  static void FadeState(Rect* target, const UIAnimation& animation, float start, Callback onStart = {},
                        Callback onComplete = {});

  // With `complete` the tweens jump to their ends first.
  static void StopAnimations(Rect* target, AnimationType animationType, bool complete);
  // Back to their starts, where they wait.
  static void ResetAnimations(Rect* target, AnimationType animationType);
  static void ResetCanvasGroup(Rect* target, bool interactable, bool blocksRaycasts);
  // "5821-Show-Move".
  static std::string GetTweenId(const Rect* target, AnimationType animationType, AnimationAction action);
};

}  // namespace Orvo::UI::Animation
