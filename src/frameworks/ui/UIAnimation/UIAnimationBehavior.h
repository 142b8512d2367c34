#pragma once

#include "frameworks/ui/UIAnimation/UIAction.h"
#include "frameworks/ui/UIAnimation/UIAnimation.h"

namespace Orvo::UI {

// How an element shows, hides or loops.
struct UIAnimationBehavior {
  bool InstantAnimation = false;  // sets the end values at once; nothing is waited for
  UI::Animation::UIAnimation Animation;
  UIAction OnFinished, OnStart;

  UIAnimationBehavior() = default;
  explicit UIAnimationBehavior(UI::Animation::AnimationType type) { Reset(type); }
  void Reset(UI::Animation::AnimationType type);

  // An element can only come or go with an animation or at once.
  bool CanPlay() const { return InstantAnimation || Animation.Enabled(); }
  DESCRIBED(UIAnimationBehavior)
};

}  // namespace Orvo::UI
