#include "frameworks/ui/UIAnimation/UIAnimationComponent.h"

#include "frameworks/ui/UIAnimation/UIAnimator.h"

namespace Orvo::UI {

using Animation::AnimationType;
using Animation::UIAnimator;

DESCRIBE(UIAnimationComponent) {
  BASE(UIShowable);
  FIELDS(DeactiveObjectWhenHide, ShowBehavior, HideBehavior, LoopBehavior);
}

void UIAnimationComponent::StartLoopAnimation() {
  const Animation::UIAnimation& loop = LoopBehavior.Animation;
  if (!loop.Enabled()) return;
  ResetLoopAnimation();
  UIAnimator::StopAnimations(GetRect(), AnimationType::Loop, false);
  UIAnimator::MoveLoop(GetRect(), loop, StartPosition);
  UIAnimator::RotateLoop(GetRect(), loop, StartRotation);
  UIAnimator::ScaleLoop(GetRect(), loop);
  UIAnimator::FadeLoop(GetRect(), loop);
}

void UIAnimationComponent::ResetLoopAnimation() {
  UIAnimator::ResetAnimations(GetRect(), AnimationType::Loop);
}

void UIAnimationComponent::StopLoopAnimation() {
  UIAnimator::StopAnimations(GetRect(), AnimationType::Loop, true);
}

}  // namespace Orvo::UI
