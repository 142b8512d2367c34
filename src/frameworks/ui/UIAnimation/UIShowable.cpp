/*
 * Carries shows and hides through as routines. BeginShow and BeginHide first end the opposite
 * change, then Start gives the new one a number and launches Run, which plays the animation, tells
 * the hooks and ends in CompleteShow or CompleteHide. _change holds the wish that is under way,
 * _state the stage the element has reached. Hooks may ask for another change at any moment, so a
 * routine compares its number with _changeCount before it goes on.
 */
#include "frameworks/ui/UIAnimation/UIShowable.h"

#include "engine/base/Log.h"
#include "frameworks/ui/UIAnimation/UIAnimator.h"

namespace Orvo::UI {

using namespace engine;
using Animation::AnimationType;
using Animation::UIAnimator;

DESCRIBE(UIRestValues) {
  FIELDS(StartPosition, StartRotation, StartScale, StartAlpha);
}
DESCRIBE(UIBaseComponent) {
  BASE(UIRestValues);
}
DESCRIBE(UIShowable) {
  BASE(UIBaseComponent);
  FIELDS(OnShowingEvent, OnShownEvent, OnHidingEvent, OnHiddenEvent);
}

namespace {

// A hide ends that much after its animation.
constexpr float HideTailSeconds = 0.05f;

}  // namespace

void UIRestValues::ResetToStartValues() {
  if (!RestingRect()) return;
  Animation::UIAnimator::ResetCanvasGroup(RestingRect(), true, true);
  ResetPosition();
  ResetRotation();
  ResetScale();
  ResetAlpha();
}

void UIRestValues::ResetPosition() {
  RestingRect()->SetAnchoredPosition3D(StartPosition);
}

void UIRestValues::ResetRotation() {
  // The engine takes one angle, so x and y of the stored rotation have no effect.
  RestingRect()->Owner()->SetLocalRotation(StartRotation.z);
}

void UIRestValues::ResetScale() {
  RestingRect()->Owner()->SetLocalScale(StartScale);
}

void UIRestValues::ResetAlpha() {
  if (auto* group = RestingRect()->GetComponent<CanvasGroup>()) group->SetAlpha(StartAlpha);
}

void UIRestValues::UpdateStartValues() {
  if (!RestingRect()) return;
  UpdateStartPosition();
  UpdateStartRotation();
  UpdateStartScale();
  UpdateStartAlpha();
}

void UIRestValues::UpdateStartPosition() {
  StartPosition = RestingRect()->AnchoredPosition3D();
}

void UIRestValues::UpdateStartRotation() {
  StartRotation = {0, 0, RestingRect()->Owner()->LocalRotation()};
}

void UIRestValues::UpdateStartScale() {
  StartScale = RestScale(RestingRect()->Owner());
}

void UIRestValues::UpdateStartAlpha() {
  auto* group = RestingRect()->GetComponent<CanvasGroup>();
  StartAlpha = group ? group->Alpha() : 1;
}

void UIBaseComponent::OnWake() {
  UpdateStartValues();
}

void UIBaseComponent::MoveToTop() {
  // Indices start at 0, so the last child is at the count less one. Without a parent there is no
  // order to change.
  if (auto* parent = Owner()->Parent()) SetOrderInParent(parent->ChildCount() - 1);
}

bool UIBaseComponent::OnBackClick() {
  Log::Info("OnBackClick " + Name(), this);
  return true;
}

engine::Canvas* UIShowable::Canvas() const {
  // A missing canvas isn't remembered: each call searches again until one is found.
  if (!_canvas) _canvas = GetComponent<engine::Canvas>();
  return _canvas;
}

engine::CanvasGroup* UIShowable::CanvasGroup() const {
  if (!_canvasGroup) _canvasGroup = GetComponent<engine::CanvasGroup>();
  return _canvasGroup;
}

void UIShowable::LogMissingAnimation(std::string_view verb) const {
  Log::Error(
      fmt::format("You are trying to {0} the ({1}) {2}, but you did not enable any {0} animations. Enable "
                  "at least one {0} animation in order to fix this issue.",
                  verb, Name(), verb == "SHOW" ? "View" : "UIView"),
      this);
}

// Wishes ---------------------------------------------------------------------------------------------------

bool UIShowable::BeginShow() {
  // A running hide ends as Hidden first, so the show starts from a settled state.
  StopHide();
  if (_change == Change::Show && IsActiveAndEnabled()) return false;
  if (!GetParts().Show.CanPlay()) {
    LogMissingAnimation("SHOW");
    return false;
  }
  // _state starts as Showing. A show asked for inside OnShown ends here as well, because
  // CompleteShow clears _change before it sets Shown.
  if (_state == UI::VisibilityState::Showing && _change == Change::None) return false;  // never set up

  Owner()->SetActive(true);  // goes on with what was interrupted
  // Activation can run OnEnable, which starts a waiting show again; another Start would run it
  // twice.
  if (_change == Change::Show) return false;
  // It is already there, so nothing is animated, but the hooks still hear of it.
  if (_state == UI::VisibilityState::Shown) {
    OnSettled(true);
    Guarded("OnShown", [this] { OnShown(); });
    return false;
  }
  Start(Change::Show, GetParts().Show.InstantAnimation);
  return true;
}

void UIShowable::BeginHide(bool instantHide) {
  StopShow();
  UIAnimationBehavior& hide = GetParts().Hide;
  const bool instant = instantHide || hide.InstantAnimation;
  // An instant hide needs no animation to be enabled.
  if (!instant && !hide.CanPlay()) return LogMissingAnimation("HIDE");
  // A second hide is ignored while one runs, even an instant one. FinishHide is the way to cut it
  // short.
  if (_state != UI::VisibilityState::Hiding) Start(Change::Hide, instant);
}

void UIShowable::Start(Change change, bool instant) {
  _change = change;
  // The new number makes older routines stale. If a show gets 1 and a hide gets 2 before the next
  // frame, the show wakes, finds 1 is not 2 and ends.
  StartRoutine(Run(++_changeCount, change == Change::Show, instant));
}

bool UIShowable::Stop(Change change) {
  if (_change != change) return false;
  // The routine itself isn't stopped here. It ends when it next asks IsRunning.
  _change = Change::None;
  Log::Info(change == Change::Show ? "Stop Show" : "Stop Hide", this);
  return true;
}

void UIShowable::StopShow() {
  if (!Stop(Change::Show)) return;
  UIAnimator::StopAnimations(GetParts().Rect, AnimationType::Show, true);
  _state = UI::VisibilityState::Shown;
  OnSettled(true);
}

bool UIShowable::FinishHide() {
  // CompleteHide clears _change, so the routine that still waits finds nothing to finish.
  if (_change != Change::Hide || _state != UI::VisibilityState::Hiding) return false;
  CompleteHide();
  return true;
}

void UIShowable::StopHide() {
  if (!Stop(Change::Hide)) return;
  UIAnimator::StopAnimations(GetParts().Rect, AnimationType::Hide, true);
  _state = UI::VisibilityState::Hidden;
  ++_hiddenCount;
  OnSettled(false);
}

// Their way ------------------------------------------------------------------------------------------------

Routine UIShowable::Run(uint32_t number, bool shows, bool instant) {
  if (shows) co_await NextFrame();
  // The show may have been stopped or replaced during that frame.
  if (!IsRunning(number)) co_return;
  const Parts parts = GetParts();
  const UIAnimationBehavior& behavior = shows ? parts.Show : parts.Hide;
  UIAnimator::StopAnimations(parts.Rect, behavior.Animation.AnimationType, true);
  if (shows) {
    if (Canvas()) Canvas()->SetDrawn(true);
    SwitchOn();
  }
  UIAnimator::RunShowHideAnimation(parts.Rect, behavior.Animation, instant, parts.RestValues);
  PlayAlong(behavior.Animation);
  // Set before the hooks, so that they see the new stage, and OnEnable can tell a show that has
  // begun from one that still waits.
  _state = shows ? UI::VisibilityState::Showing : UI::VisibilityState::Hiding;

  // Any of those who hear of it may wish for something else.
  auto tell = [&](std::string_view what, auto call) {
    Guarded(what, call);
    return IsRunning(number);
  };
  auto invoke = [&](const UIAction& action) { action.Invoke(Owner(), !instant, !instant, false); };
  if (!tell(shows ? "OnShowing" : "OnHiding", [&] { shows ? OnShowing() : OnHiding(); })) co_return;
  if (!tell("OnStart", [&] { invoke(behavior.OnStart); })) co_return;
  // A hide whose animation takes 0.3 seconds waits 0.35, a show of that length just 0.3. An
  // instant change skips the wait and goes through all its steps in one go.
  if (!instant) co_await RealSeconds(behavior.Animation.TotalDuration() + (shows ? 0 : HideTailSeconds));
  if (!IsRunning(number)) co_return;
  if (!tell("OnFinished", [&] { invoke(behavior.OnFinished); })) co_return;
  if (shows) {
    CompleteShow();
  } else {
    CompleteHide();
  }
}

void UIShowable::CompleteShow() {
  UIAnimator::StopAnimations(GetParts().Rect, AnimationType::Show, true);
  // Cleared before the hook, so that a hide asked for in OnShown doesn't take this show for a
  // running one and stop it.
  _change = Change::None;
  const uint32_t number = _changeCount;
  Guarded("OnShown", [this] { OnShown(); });
  // The hook has started another change, which now owns _state.
  if (number != _changeCount) return;
  _state = UI::VisibilityState::Shown;
  // Run draws the canvas at the start, but this is where it takes the pointer.
  if (Canvas()) Canvas()->SetTakesPointer(true);
  OnSettled(true);
}

void UIShowable::CompleteHide() {
  UIAnimator::StopAnimations(GetParts().Rect, AnimationType::Hide, true);
  _change = Change::None;
  _state = UI::VisibilityState::Hidden;
  ++_hiddenCount;
  OnSettled(false);

  const uint32_t number = _changeCount;
  Guarded("OnHidden", [this] { OnHidden(); });
  // A show asked for in OnHidden begins a frame later, so SwitchOff below still comes before its
  // SwitchOn. The object must stay active meanwhile, or the waiting routine would be stopped.
  const bool isWantedAgain = number != _changeCount;

  SwitchOff();
  if (GetParts().DeactivatesWhenHidden && !isWantedAgain) {
    Owner()->SetActive(false);
  } else if (Canvas()) {
    Canvas()->SetDrawn(false);
    Canvas()->SetTakesPointer(false);
  }
  if (!isWantedAgain) OnGone();
}

// An element that is deactivated in the middle of a change has its routine stopped. It finishes the change
// when it is back, so that it never stays half open.
void UIShowable::OnEnable() {
  // The rest of the animation is dropped, but OnHidden and what follows it still run.
  if (_change == Change::Hide) return CompleteHide();
  if (_change != Change::Show) return;
  const bool hasBegun = _state == UI::VisibilityState::Showing;
  if (hasBegun) {
    CompleteShow();
  } else {
    // The routine was stopped in its waiting frame, before anything was drawn, so the show starts
    // from the beginning.
    Start(Change::Show, GetParts().Show.InstantAnimation);
  }
}

}  // namespace Orvo::UI
