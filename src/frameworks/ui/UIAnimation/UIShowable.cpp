#include "frameworks/ui/UIAnimation/UIShowable.h"

#include "engine/base/Log.h"
#include "frameworks/ui/UIAnimation/UIAnimator.h"

namespace Orvo::UI {

using namespace engine;
using Animation::AnimationType;
using Animation::UIAnimator;

namespace {
// A hide ends that much after its animation.
constexpr float HideTailSeconds = 0.05f;
}  // namespace

DESCRIBE(UIShowable) {
  BASE(UIBaseComponent);
}

engine::Canvas* UIShowable::Canvas() const {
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

uint32_t UIShowable::Start(Change change) {
  _running = change;
  _interrupted = Change::None;
  return ++_changeCount;
}

void UIShowable::Stop() {
  _running = Change::None;
  ++_changeCount;
  _routine.Stop();
}

void UIShowable::SetHidden() {
  _state = UI::VisibilityState::Hidden;
}

void UIShowable::StopShow() {
  if (!IsShowRunning()) return;
  Stop();
  UIAnimator::StopAnimations(AnimatedRect(), AnimationType::Show, true);
  _state = UI::VisibilityState::Shown;
}

void UIShowable::StopHide() {
  if (!IsHideRunning()) return;
  Stop();
  UIAnimator::StopAnimations(AnimatedRect(), AnimationType::Hide, true);
  _state = UI::VisibilityState::Hidden;
  ++_hiddenCount;
}

// Showing --------------------------------------------------------------------------------------------------

void UIShowable::BeginShow() {
  StopHide();
  if (IsShowRunning()) return;
  if (!BehaviorToShow().CanPlay()) return LogMissingAnimation("SHOW");
  if (_state == UI::VisibilityState::Showing && _interrupted == Change::None) return;  // never set up
  Owner()->SetActive(true);  // goes on with an interrupted change too
  if (IsShowRunning()) return;

  BeforeShow();
  if (_state == UI::VisibilityState::Shown) return Guarded("OnShown", [this] { OnShown(); });
  PlayNextFrame();
}

void UIShowable::PlayNextFrame() {
  uint32_t change = Start(Change::Show);
  _routine = StartRoutine(ShowRoutine(change, BehaviorToShow().InstantAnimation));
}

Routine UIShowable::ShowRoutine(uint32_t change, bool instant) {
  co_await NextFrame();
  PlayShow(instant);
  _state = UI::VisibilityState::Showing;
  Guarded("OnShowing", [this] { OnShowing(); });
  if (!IsRunning(change)) co_return;
  Guarded("OnStart",
          [this, instant] { BehaviorToShow().OnStart.Invoke(Owner(), !instant, !instant, false); });
  if (!IsRunning(change)) co_return;
  if (!instant) co_await RealSeconds(BehaviorToShow().Animation.TotalDuration());
  Guarded("OnFinished",
          [this, instant] { BehaviorToShow().OnFinished.Invoke(Owner(), !instant, !instant, false); });
  if (IsRunning(change)) CompleteShow();
}

void UIShowable::PlayShow(bool instant) {
  const Animation::UIAnimation& animation = BehaviorToShow().Animation;
  UIAnimator::StopAnimations(AnimatedRect(), animation.AnimationType, true);
  SwitchOn();
  UIAnimator::RunShowHideAnimation(AnimatedRect(), animation, instant, AnimatedRestValues());
}

void UIShowable::CompleteShow() {
  UIAnimator::StopAnimations(AnimatedRect(), AnimationType::Show, true);
  _running = Change::None;
  uint32_t change = _changeCount;
  Guarded("OnShown", [this] { OnShown(); });
  if (change != _changeCount) return;
  _state = UI::VisibilityState::Shown;
  AfterShow();
}

void UIShowable::SwitchOn() {
  if (Canvas()) Canvas()->SetDrawn(true);
}

void UIShowable::AfterShow() {
  if (Canvas()) Canvas()->SetTakesPointer(true);
}

// Hiding ---------------------------------------------------------------------------------------------------

void UIShowable::BeginHide(bool instantHide) {
  StopShow();
  bool instant = instantHide || BehaviorToHide().InstantAnimation;
  if (!instant && !BehaviorToHide().CanPlay()) return LogMissingAnimation("HIDE");
  if (_state == UI::VisibilityState::Hiding) return;
  uint32_t change = Start(Change::Hide);
  // It may end inside the call, and a hook may have begun a new show.
  RoutineHandle routine = StartRoutine(HideRoutine(change, instant));
  if (IsRunning(change)) _routine = routine;
}

Routine UIShowable::HideRoutine(uint32_t change, bool instant) {
  PlayHide(instant);
  _state = UI::VisibilityState::Hiding;
  Guarded("OnHiding", [this] { OnHiding(); });
  if (!IsRunning(change)) co_return;
  Guarded("OnStart",
          [this, instant] { BehaviorToHide().OnStart.Invoke(Owner(), !instant, !instant, false); });
  if (!IsRunning(change)) co_return;
  if (!instant) co_await RealSeconds(BehaviorToHide().Animation.TotalDuration() + HideTailSeconds);
  Guarded("OnFinished",
          [this, instant] { BehaviorToHide().OnFinished.Invoke(Owner(), !instant, !instant, false); });
  if (IsRunning(change)) CompleteHide();
}

void UIShowable::PlayHide(bool instant) {
  const Animation::UIAnimation& animation = BehaviorToHide().Animation;
  UIAnimator::StopAnimations(AnimatedRect(), animation.AnimationType, true);
  UIAnimator::RunShowHideAnimation(AnimatedRect(), animation, instant, AnimatedRestValues());
}

void UIShowable::CompleteHide() {
  UIAnimator::StopAnimations(AnimatedRect(), AnimationType::Hide, true);
  _running = Change::None;
  _state = UI::VisibilityState::Hidden;
  ++_hiddenCount;
  AfterHide();
  uint32_t change = _changeCount;
  Guarded("OnHidden", [this] { OnHidden(); });
  bool isWantedAgain = change != _changeCount;
  SwitchOff(DeactivatesWhenHidden() && !isWantedAgain);
}

void UIShowable::SwitchOff(bool deactivate) {
  if (deactivate) return Owner()->SetActive(false);
  if (!Canvas()) return;
  Canvas()->SetDrawn(false);
  Canvas()->SetTakesPointer(false);
}

// An element that is deactivated in the middle of a change has its routine stopped. It finishes the change
// when it is back, so that it never stays half open.
void UIShowable::OnDisable() {
  if (_running == Change::None) return;
  _interrupted = _running;
  _running = Change::None;
  ++_changeCount;
}

void UIShowable::OnEnable() {
  Change interrupted = std::exchange(_interrupted, Change::None);
  bool hasBegun = _state == UI::VisibilityState::Showing;
  if (interrupted == Change::Show) hasBegun ? CompleteShow() : PlayNextFrame();
  if (interrupted == Change::Hide) CompleteHide();
}

}  // namespace Orvo::UI
