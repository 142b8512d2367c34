#pragma once

#include <functional>

#include "frameworks/ui/UIAnimation/UIAction.h"
#include "frameworks/ui/UIAnimation/UIAnimation.h"

namespace Orvo::UI {

class UIButton;

enum class UIButtonBehaviorType {
  OnClick,
  OnDoubleClick,
  OnLongClick,
  OnPointerEnter,
  OnPointerExit,
  OnPointerDown,
  OnPointerUp
};
DESCRIBED_ENUM(UIButtonBehaviorType)

// How a button answers to one thing that a pointer does to it.
struct UIButtonBehavior {
  bool Enabled = false;
  Animation::ButtonAnimationType ButtonAnimationType = Animation::ButtonAnimationType::Punch;
  bool Ready = true;             // false while the same thing is ignored for a moment
  float DisableInterval = 0.4f;  // that moment; for enter and exit only
  UIAction OnTrigger;
  std::optional<Animation::UIAnimation> PunchAnimation{Animation::AnimationType::Punch};
  std::optional<Animation::UIAnimation> StateAnimation{Animation::AnimationType::State};

  UIButtonBehavior() = default;
  explicit UIButtonBehavior(UIButtonBehaviorType behaviorType, bool enabled = false);
  UIButtonBehaviorType BehaviorType() const { return _behaviorType; }
  void Reset(UIButtonBehaviorType type);

  // From the button's rest values. Without an animation there is no sound either.
  void PlayAnimation(UIButton* button, bool withSound, engine::Callback<void()> onStartCallback = {},
                     engine::Callback<void()> onCompleteCallback = {});

  DESCRIBED(UIButtonBehavior)
private:
  UIButtonBehaviorType _behaviorType = UIButtonBehaviorType::OnClick;
};

}  // namespace Orvo::UI
