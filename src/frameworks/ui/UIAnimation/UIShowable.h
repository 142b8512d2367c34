#pragma once

#include "frameworks/ui/UIAnimation/UIAnimationBehavior.h"
#include "frameworks/ui/UIAnimation/UIBaseComponent.h"
#include "frameworks/ui/UIAnimation/VisibilityState.h"

namespace Orvo::UI {

// Base of what comes and goes with an animation: popups, views and animated parts. It goes from Hidden over
// Showing to Shown, and over Hiding back.
//
// A show begins one frame after it was asked for; a hide begins at once, and an instant one has ended when
// the call returns. Hooks may show, hide or destroy the element again: the newest wish wins.
class UIShowable : public UIBaseComponent {
  COMPONENT(UIShowable)
public:
  UI::VisibilityState VisibilityState() const { return _state; }
  // How often it has become Hidden: for those who wait for it, however short it was to be seen.
  int HiddenCount() const { return _hiddenCount; }

  engine::Canvas* Canvas() const;
  engine::CanvasGroup* CanvasGroup() const;

  // Ends a running show where it would have ended, as Shown, or a running hide as Hidden. No hooks run.
  virtual void StopShow();
  virtual void StopHide();

protected:
  // For the screens that derive from it. Where an element fills itself: OnShowing.
  virtual void OnShowing() {}
  virtual void OnShown() {}
  virtual void OnHiding() {}
  virtual void OnHidden() {}

  // For the three kinds of elements.
  virtual UIAnimationBehavior& BehaviorToShow() = 0;
  virtual UIAnimationBehavior& BehaviorToHide() = 0;
  virtual bool DeactivatesWhenHidden() = 0;
  virtual engine::RectTransform* AnimatedRect() { return GetRect(); }
  virtual UIRestValues& AnimatedRestValues() { return *this; }
  virtual void BeforeShow() {}              // a show was accepted; the state is Shown already, or Hidden
  virtual void SwitchOn();                  // makes it visible, before its animation begins
  virtual void AfterShow();                 // its animation has ended
  virtual void AfterHide() {}               // it is Hidden now; OnHidden comes next
  virtual void SwitchOff(bool deactivate);  // makes it invisible and deaf
  virtual void PlayShow(bool instant);
  virtual void PlayHide(bool instant);
  virtual void LogMissingAnimation(std::string_view verb) const;

  void BeginShow();
  void BeginHide(bool instantHide);
  bool IsShowRunning() const { return _running == Change::Show; }
  bool IsHideRunning() const { return _running == Change::Hide; }
  void SetHidden();  // the first state of an element that was set up

  void OnEnable() override;
  void OnDisable() override;

private:
  enum class Change { None, Show, Hide };

  uint32_t Start(Change change);
  void Stop();
  // Whether the change that began as this one still runs: nobody stopped it or wished for another.
  bool IsRunning(uint32_t change) const { return _running != Change::None && change == _changeCount; }
  void PlayNextFrame();
  engine::Routine ShowRoutine(uint32_t change, bool instant);
  engine::Routine HideRoutine(uint32_t change, bool instant);
  void CompleteShow();
  void CompleteHide();

  UI::VisibilityState _state = UI::VisibilityState::Showing;
  Change _running = Change::None, _interrupted = Change::None;
  uint32_t _changeCount = 0;
  int _hiddenCount = 0;
  engine::RoutineHandle _routine;
  mutable engine::Ref<engine::Canvas> _canvas;
  mutable engine::Ref<engine::CanvasGroup> _canvasGroup;
};

}  // namespace Orvo::UI
