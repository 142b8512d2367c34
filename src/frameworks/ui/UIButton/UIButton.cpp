/*
 * Turns pointer events into hovers, presses, clicks, double clicks and long clicks, and runs the
 * behavior set for each. The pointer handlers meet in OnPointer, which drops what a locked or
 * inactive button mustn't react to and hands on the rest. Whatever gets through ends in Run, which
 * plays animation and sound, invokes the action and tells the listeners. Double and long clicks
 * are timed by routines that share flags and counters with the handlers, so the order in which
 * those are set and cleared matters.
 */
#include "frameworks/ui/UIButton/UIButton.h"

#include <stdexcept>

#include "engine/base/ProcessState.h"
#include "engine/time/Time.h"
#include "engine/ui/Label.h"
#include "frameworks/ui/UIAnimation/UIAnimator.h"

namespace Orvo::UI {

using namespace engine;
using Animation::AnimationType;
using Animation::UIAnimation;
using Animation::UIAnimator;

DESCRIBE(UIButtonBehavior) {
  FIELDS(Enabled, ButtonAnimationType, DisableInterval, OnTrigger, PunchAnimation, StateAnimation,
         _behaviorType);
}
DESCRIBE(UIButtonPointers) {
  BASE(UIBaseComponent);
}
DESCRIBE(UIButton) {
  BASE(UIButtonPointers);
  FIELDS(AllowMultipleClicks, DisableButtonBetweenClicksInterval, LongClickRegisterInterval,
         DoubleClickRegisterInterval, OnPointerEnter, OnPointerExit, OnPointerDown, OnPointerUp, OnClick,
         OnDoubleClick, OnLongClick);
  METHODS(EnableButton, ExecuteClick);
}
DESCRIBE(UIButtonColors) {
  FIELDS(Sprite, OutlineColor);
}
DESCRIBE(UIButtonLook) {
  FIELDS(Kind, _colors);
}

UIButtonBehavior::UIButtonBehavior(UIButtonBehaviorType behaviorType, bool enabled)
    : Enabled(enabled), _behaviorType(behaviorType) {}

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
  // Without an animation there is no sound and no callback either, but Run still invokes the
  // action and the events.
  if (!animation) return;
  RectTransform* rect = button->RectTransform();
  UIAnimator::StopAnimations(rect, isPunch ? AnimationType::Punch : AnimationType::State, true);

  if (isPunch) {
    // A punch starts from the rest values, so what it moves is put back first. Channels it doesn't
    // use keep what others gave them.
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

void UIButtonPointers::OnPointerEnter(const PointerEvent&) {
  OnPointer(UIButtonBehaviorType::OnPointerEnter);
}
void UIButtonPointers::OnPointerExit(const PointerEvent&) {
  OnPointer(UIButtonBehaviorType::OnPointerExit);
}
void UIButtonPointers::OnPointerDown(const PointerEvent&) {
  OnPointer(UIButtonBehaviorType::OnPointerDown);
}
void UIButtonPointers::OnPointerUp(const PointerEvent&) {
  OnPointer(UIButtonBehaviorType::OnPointerUp);
}
void UIButtonPointers::OnPointerClick(const PointerEvent&) {
  OnPointer(UIButtonBehaviorType::OnClick);
}

// One event serves all buttons; the first argument tells which of them acted.
Event<UIButton*, UIButtonBehaviorType>& UIButton::OnUIButtonAction() {
  static Event<UIButton*, UIButtonBehaviorType> event;
  static const ProcessState reset([] { event.RemoveAll(); });
  return event;
}

engine::Button* UIButton::Button() const {
  if (!_button) _button = GetComponent<engine::Button>();
  return _button;
}

engine::CanvasGroup* UIButton::CanvasGroup() const {
  // Unlike Button, this adds the component if it is lacking, so merely asking can change the
  // object.
  if (!_canvasGroup) _canvasGroup = Owner()->GetOrAddComponent<engine::CanvasGroup>();
  return _canvasGroup;
}

void UIButton::SetInteractable(bool interactable) {
  if (Button()) Button()->SetInteractable(interactable);
}

void UIButton::Reset() {
  AllowMultipleClicks = true;
  LongClickRegisterInterval = 1;
  DoubleClickRegisterInterval = 0.2f;
}

UIButtonBehavior& UIButton::Behavior(UIButtonBehaviorType type) {
  switch (type) {
    case UIButtonBehaviorType::OnClick:
      return OnClick;
    case UIButtonBehaviorType::OnDoubleClick:
      return OnDoubleClick;
    case UIButtonBehaviorType::OnLongClick:
      return OnLongClick;
    case UIButtonBehaviorType::OnPointerEnter:
      return OnPointerEnter;
    case UIButtonBehaviorType::OnPointerExit:
      return OnPointerExit;
    case UIButtonBehaviorType::OnPointerDown:
      return OnPointerDown;
    case UIButtonBehaviorType::OnPointerUp:
      return OnPointerUp;
  }
  throw std::out_of_range("behaviorType");
}

void UIButton::OnPointer(UIButtonBehaviorType what) {
  if (!IsActiveAndEnabled()) return;
  // Without an engine button it counts as locked and ignores the pointer.
  bool isLocked = !Button() || !Button()->IsInteractable();
  // One that was locked while it was held must not stay pressed in.
  if (what == UIButtonBehaviorType::OnPointerUp && isLocked) return Release();
  // Ready is false while the pause after a hover lasts.
  if (isLocked || !Behavior(what).Ready) return;

  switch (what) {
    case UIButtonBehaviorType::OnClick:
      return InitiateClick();
    case UIButtonBehaviorType::OnPointerEnter:
      return ExecutePointerEnter();
    case UIButtonBehaviorType::OnPointerExit:
      return ExecutePointerExit();
    case UIButtonBehaviorType::OnPointerDown:
      return ExecutePointerDown();
    case UIButtonBehaviorType::OnPointerUp:
      return ExecutePointerUp();
    // Double and long clicks don't come from the pointer directly; the routines below detect them.
    default:
      return;
  }
}

void UIButton::Run(UIButtonBehavior& behavior) {
  if (!IsActiveAndEnabled() || !behavior.Enabled) return;
  // Taken once, before the first animation of this button. A later capture could mistake a moved
  // or scaled button for one at rest.
  if (!_startValuesTaken) UpdateStartValues();
  _startValuesTaken = true;
  if (!Interactable()) return;
  behavior.PlayAnimation(this, true);
  behavior.OnTrigger.InvokeAction(Owner());
  behavior.OnTrigger.InvokeEventListeners();
  OnUIButtonAction().Raise(this, behavior.BehaviorType());
}

// The lock comes after the work, which needs a button that isn't locked.
void UIButton::RunClickOf(UIButtonBehavior& behavior) {
  // Run checks this too, but a behavior that is switched off mustn't lock the button either.
  if (!behavior.Enabled) return;
  Run(behavior);
  if (!AllowMultipleClicks) DisableButton(DisableButtonBetweenClicksInterval);
}

void UIButton::ExecuteClick() {
  RunClickOf(OnClick);
}
void UIButton::ExecuteDoubleClick() {
  RunClickOf(OnDoubleClick);
}
void UIButton::ExecuteLongClick() {
  RunClickOf(OnLongClick);
}

namespace {
Routine Later(float seconds, std::function<void()> action) {
  co_await RealSeconds(seconds);
  action();
}
}  // namespace

void UIButton::DisableButton(float duration) {
  // Nobody would unlock a button whose click has just closed its screen.
  if (!Interactable() || !IsActiveAndEnabled()) return;
  SetInteractable(false);
  // The handle lets OnDisable see that a lock is pending and lift it.
  _disableButtonRoutine = StartRoutine(Later(duration, [this] { SetInteractable(true); }));
}

void UIButton::RunHover(UIButtonBehavior& behavior) {
  if (!behavior.Enabled) return;
  Run(behavior);
  // Run may have deactivated the button. OnDisable has then already made the behaviors ready, and
  // clearing Ready now would leave it false with nothing to set it again.
  if (behavior.DisableInterval <= 0 || !IsActiveAndEnabled()) return;
  behavior.Ready = false;
  StartRoutine(Later(behavior.DisableInterval, [&behavior] { behavior.Ready = true; }));
}

void UIButton::ExecutePointerEnter() {
  RunHover(OnPointerEnter);
}
void UIButton::ExecutePointerExit() {
  RunHover(OnPointerExit);
}

void UIButton::ExecutePointerDown() {
  if (OnLongClick.Enabled && Interactable()) RegisterLongClick();
  // Set before Run, whose listeners may disable the button: OnDisable then finds the press and
  // releases it.
  _pressed = OnPointerDown.Enabled;
  Run(OnPointerDown);
}

void UIButton::ExecutePointerUp() {
  // After a long click the flag must outlast the release, so that InitiateClick can swallow the
  // click that follows. Otherwise the timing ends here.
  if (!_executedLongClick) ResetLongClick();
  _pressed = false;
  Run(OnPointerUp);
}

void UIButton::Release() {
  // The press is forgotten in any case, so a second call does nothing. Without captured rest
  // values there is nothing to go back to.
  if (!std::exchange(_pressed, false) || !_startValuesTaken) return;
  const std::optional<Animation::UIAnimation>& press = OnPointerDown.StateAnimation;
  if (OnPointerDown.ButtonAnimationType != Animation::ButtonAnimationType::State || !press) return;
  UIAnimator::StopAnimations(GetRect(), AnimationType::State, true);
  // Whatever else moved it meanwhile is none of the press' business.
  if (press->Move.Enabled) ResetPosition();
  if (press->Rotate.Enabled) ResetRotation();
  if (press->Scale.Enabled) ResetScale();
}

void UIButton::InitiateClick() {
  // This click is the end of a long press. It is dropped, and the flag is cleared for the next
  // one.
  if (_executedLongClick) return ResetLongClick();
  StartRoutine(WaitForSecondClick());
}

// The engine's button hears of the same click after this one, and mustn't be locked by then.
Routine UIButton::LockAfterFrame() {
  co_await EndOfFrame();
  DisableButton(DisableButtonBetweenClicksInterval);
}

// Each click starts a routine of its own. The first sets _clickedOnce and waits; a second one
// clears it and ends, which the first takes as the sign of a double click. With an interval of
// 0.2, a second click after about 0.1 seconds makes a double click, while without one the counter
// reaches 0.2 and nothing more happens. OnClick runs at once for either click, so a double click
// comes on top of two single ones.
Routine UIButton::WaitForSecondClick() {
  Run(OnClick);
  if (OnClick.Enabled && !AllowMultipleClicks && IsActiveAndEnabled()) StartRoutine(LockAfterFrame());
  // A click can also arrive when the time is up but the waiting routine hasn't woken yet. It ends
  // here, and the other routine finds the counter too high for a double click.
  if (_clickedOnce || _doubleClickTimeoutCounter >= DoubleClickRegisterInterval) {
    _clickedOnce = false;  // tells the one that waits
    co_return;
  }

  _clickedOnce = true;
  co_await EndOfFrame();
  while (_clickedOnce && _doubleClickTimeoutCounter < DoubleClickRegisterInterval) {
    _doubleClickTimeoutCounter += Time::RealDelta();
    co_await NextFrame();
  }

  bool isDouble = !_clickedOnce && _doubleClickTimeoutCounter < DoubleClickRegisterInterval;
  if (isDouble) ExecuteDoubleClick();
  // Cleared last, because the counter also decides whether this was a double click.
  _doubleClickTimeoutCounter = 0;
  _clickedOnce = false;
}

void UIButton::RegisterLongClick() {
  if (_executedLongClick) return;
  ResetLongClick();
  _longClickRegisterRoutine = StartRoutine(WaitForLongClick());
}

Routine UIButton::WaitForLongClick() {
  // With an interval of 1 and frames of 0.25 seconds, the counter is full after four additions,
  // and the long click comes on the frame after that.
  while (_longClickTimeoutCounter < LongClickRegisterInterval) {
    _longClickTimeoutCounter += Time::RealDelta();
    co_await NextFrame();
  }
  ExecuteLongClick();
  _executedLongClick = true;
}

void UIButton::ResetLongClick() {
  // Clears flag, counter and routine together, so that the next press counts from zero.
  _executedLongClick = false;
  _longClickTimeoutCounter = 0;
  _longClickRegisterRoutine.Stop();
}

void UIButton::OnDisable() {
  // Comes first, while the press is still known, to bring a pressed button back to rest.
  Release();
  UIAnimator::StopAnimations(GetRect(), AnimationType::Punch, true);
  UIAnimator::StopAnimations(GetRect(), AnimationType::State, true);
  for (UIButtonBehavior* behavior : {&OnPointerEnter, &OnPointerExit, &OnPointerDown, &OnPointerUp, &OnClick,
                                     &OnDoubleClick, &OnLongClick}) {
    // The routines that would end the pauses don't outlive the deactivation, so this is done for
    // them.
    behavior->Ready = true;
  }
  // Without a lock of its own, the button keeps the interactable state that others gave it.
  if (!_disableButtonRoutine) return;
  _disableButtonRoutine.Stop();
  SetInteractable(true);
}

void UIButtonLook::OnWake() {
  _button = GetComponent<Button>();
  _image = GetComponent<Image>();
  _shown = -1;  // before this it had no image to change
}

void UIButtonLook::Refresh() {
  // A locked button looks disabled whatever its Kind, and gets its own look back at the first
  // Refresh after it is unlocked.
  UIButtonKind kind = _button && !_button->Interactable() ? UIButtonKind::Disabled : Kind;
  auto index = static_cast<size_t>(kind);
  // The labels are searched only when the kind changes. A kind without an entry in _colors leaves
  // the look and _shown as they are.
  if (_shown == static_cast<int>(kind) || index >= _colors.size()) return;
  _shown = static_cast<int>(kind);
  if (_image) _image->SetSprite(_colors[index].Sprite);
  for (Label* label : Owner()->GetComponentsInChildren<Label>(true)) {
    label->SetOutlineColor(_colors[index].OutlineColor);
  }
}

}  // namespace Orvo::UI
