/*
 * Gives the stored animation settings their behaviour: resetting them, working out their timing
 * and turning an object by a rotate mode. UIAnimation sums up its four channels and counts only
 * the enabled ones. UIAnimationBehavior joins such an animation to the UIAction reactions for its
 * start and finish.
 */
#include "frameworks/ui/UIAnimation/UIAnimation.h"

#include "frameworks/core/AudioManager.h"

namespace Orvo::UI::Animation {

DESCRIBE(TweenChannel) {
  FIELDS(AnimationType, Enabled, UseCustomFromAndTo, NumberOfLoops, LoopType, Ease, StartDelay, Duration);
}
DESCRIBE(TweenMove) {
  BASE(TweenChannel);
  FIELDS(From, To, By, Vibrato, Elasticity, Direction, CustomPosition, OverShot);
}
DESCRIBE(TweenRotate) {
  BASE(TweenChannel);
  FIELDS(From, To, By, Vibrato, Elasticity, RotateMode);
}
DESCRIBE(TweenScale) {
  BASE(TweenChannel);
  FIELDS(From, To, By, Vibrato, Elasticity, OverShot);
}
DESCRIBE(TweenFade) {
  BASE(TweenChannel);
  FIELDS(From, To, By);
}
DESCRIBE(UIAnimation) {
  FIELDS(Move, Rotate, Scale, Fade, AnimationType);
}

engine::Tween TurnIn(engine::SceneObject* object, float degrees, float seconds, RotateMode mode) {
  using engine::TurnMode;
  if (mode == RotateMode::Shortest) return engine::TurnTo(object, degrees, seconds, TurnMode::Shortest);
  engine::Tween tween = engine::TurnTo(object, degrees, seconds, TurnMode::Beyond360);
  // Both adding modes turn by the angle instead of to it: from 30, an angle of 90 ends at 120,
  // while Beyond360 ends at 90.
  return mode == RotateMode::Beyond360 ? tween : tween.SetRelative();
}

void UIAnimation::Reset(Animation::AnimationType type) {
  *this = UIAnimation();
  // The fresh defaults leave all four channels disabled, so a reset animation does nothing until
  // one is enabled.
  AnimationType = Move.AnimationType = Rotate.AnimationType = Scale.AnimationType = Fade.AnimationType = type;
}

float UIAnimation::TotalDuration() const {
  // A channel that is off counts as 0 and can't win the maximum. A move of 0.2 + 1 and a scale of
  // 0.5 + 0.3 give 1.2 seconds; loops aren't counted.
  auto part = [](const auto& channel) { return channel.Enabled ? channel.TotalDuration() : 0.0f; };
  return std::max({part(Move), part(Rotate), part(Scale), part(Fade)});
}

float UIAnimation::StartDelay() const {
  if (!Enabled()) return 0;
  // A channel that is off gets a value too large to win the minimum, as 0 would hide the real
  // delays. With all four off that value would be the result, hence the early return above.
  auto part = [](const auto& channel) { return channel.Enabled ? channel.StartDelay : 10000.0f; };
  return std::min({part(Move), part(Rotate), part(Scale), part(Fade)});
}

}  // namespace Orvo::UI::Animation

namespace Orvo::UI {

DESCRIBE(UIAction) {
  FIELDS(Event, SoundName);
}
DESCRIBE(UIAnimationBehavior) {
  FIELDS(InstantAnimation, Animation, OnFinished, OnStart);
}

void UIAction::InvokeAction(engine::SceneObject* source) const {
  if (Action) Action(source);
}

void UIAction::Invoke(engine::SceneObject* source, bool invokeEvent, bool invokeAction,
                      bool playSound) const {
  if (playSound) PlaySound();
  if (invokeEvent) InvokeEventListeners();
  if (invokeAction) InvokeAction(source);
}

void UIAction::PlaySound() const {
  PlaySFX(SoundName);
}

UIAction& UIAction::SetAction(engine::Callback<void(engine::SceneObject*)> action) {
  Action = std::move(action);
  return *this;
}

void UIAction::Reset() {
  Event.RemoveAll();
  Event.SetAnswers({});
  Action = {};
}

void PlaySFX(const std::string& name) {
  if (name.empty()) return;
  if (auto* audio = AudioManager::Instance()) audio->PlaySFX(name);
}

void UIAnimationBehavior::Reset(UI::Animation::AnimationType type) {
  Animation.Reset(type);
  for (UIAction* action : {&OnFinished, &OnStart}) {
    action->Reset();
    // UIAction's own Reset keeps the sound, so the default name is taken from a new UIAction.
    // InstantAnimation keeps its value.
    action->SoundName = UIAction().SoundName;
  }
}

}  // namespace Orvo::UI
