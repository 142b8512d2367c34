/*
 * Resets a show, hide or loop behaviour to a given animation type, with both actions and their
 * default sound name.
 */
#include "frameworks/ui/UIAnimation/UIAnimationBehavior.h"

namespace Orvo::UI {

DESCRIBE(UIAnimationBehavior) {
  FIELDS(InstantAnimation, Animation, OnFinished, OnStart);
}

void UIAnimationBehavior::Reset(UI::Animation::AnimationType type) {
  Animation.Reset(type);
  for (UIAction* action : {&OnFinished, &OnStart}) {
    action->Reset();
    action->SoundName = UIAction().SoundName;
  }
}

}  // namespace Orvo::UI
