/*
 * Plays a button's feedback for one kind of pointer event, either as a punch or as a state
 * animation. PlayAnimation stops what still runs of the same sort, starts the parts anew from the
 * button's rest values, and plays the sound last. The callbacks don't hang on the animation
 * itself: a separate routine on the button waits out the same delay and length in real time.
 */
#include "frameworks/ui/UIButton/UIButtonBehavior.h"

#include "frameworks/ui/UIAnimation/UIAnimator.h"
#include "frameworks/ui/UIButton/UIButton.h"

namespace Orvo::UI {

using namespace engine;
using Animation::AnimationType;
using Animation::UIAnimation;
using Animation::UIAnimator;

DESCRIBE_ENUM(UIButtonBehaviorType, OnClick, OnDoubleClick, OnLongClick, OnPointerEnter, OnPointerExit,
              OnPointerDown, OnPointerUp)
DESCRIBE(UIButtonBehavior) {
  FIELDS(Enabled, ButtonAnimationType, DisableInterval, OnTrigger, PunchAnimation, StateAnimation,
         _behaviorType);
}

UIButtonBehavior::UIButtonBehavior(UIButtonBehaviorType behaviorType, bool enabled)
    : Enabled(enabled), _behaviorType(behaviorType) {}

// Enabled ends up false, because the fresh behavior is built from the type alone.
void UIButtonBehavior::Reset(UIButtonBehaviorType type) {
  OnTrigger.Reset();
  const UIButtonBehavior fresh(type);
  *this = fresh;  // copied, so that the listeners stay
}

namespace {
Routine CallBack(UIAnimation animation, Callback<void()> onStart, Callback<void()> onComplete) {
  if (!animation.Enabled()) co_return;
  co_await RealSeconds(animation.StartDelay());
  onStart();
  co_await RealSeconds(animation.TotalDuration() - animation.StartDelay());
  onComplete();
}
}  // namespace

void UIButtonBehavior::PlayAnimation(UIButton* button, bool withSound, Callback<void()> onStartCallback,
                                     Callback<void()> onCompleteCallback) {
  bool isPunch = ButtonAnimationType == Animation::ButtonAnimationType::Punch;
  std::optional<UIAnimation>& animation = isPunch ? PunchAnimation : StateAnimation;
  if (!animation) return;
  RectTransform* rect = button->RectTransform();
  UIAnimator::StopAnimations(rect, isPunch ? AnimationType::Punch : AnimationType::State, true);
  if (isPunch) {
    // Stopping may leave the button midway, so the parts about to be punched go back to rest
    // first.
    if (animation->Move.Enabled) button->ResetPosition();
    if (animation->Rotate.Enabled) button->ResetRotation();
    if (animation->Scale.Enabled) button->ResetScale();
    UIAnimator::MovePunch(rect, *animation, button->StartPosition);
    UIAnimator::RotatePunch(rect, *animation, button->StartRotation);
    UIAnimator::ScalePunch(rect, *animation, button->StartScale);
  } else {
    UIAnimator::MoveState(rect, *animation, button->StartPosition);
    UIAnimator::RotateState(rect, *animation, button->StartRotation);
    UIAnimator::ScaleState(rect, *animation, button->StartScale);
    UIAnimator::FadeState(rect, *animation, button->StartAlpha);
  }
  if (onStartCallback || onCompleteCallback) {
    button->StartRoutine(CallBack(*animation, std::move(onStartCallback), std::move(onCompleteCallback)));
  }
  if (withSound) OnTrigger.PlaySound();
}

}  // namespace Orvo::UI
