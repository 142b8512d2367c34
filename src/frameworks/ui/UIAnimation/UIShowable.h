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
  // Asked for, and not yet all there.
  bool IsComing() const { return _change == Change::Show; }
  // How often it has become Hidden: for those who wait for it, however short it was to be seen.
  int HiddenCount() const { return _hiddenCount; }

  engine::Canvas* Canvas() const;
  engine::CanvasGroup* CanvasGroup() const;

  // Ends a running show where it would have ended, as Shown, or a running hide as Hidden. No hooks run.
  void StopShow();
  void StopHide();

protected:
  // For the screens that derive from it. Where an element fills itself: OnShowing.
  virtual void OnShowing() {}
  virtual void OnShown() {}
  virtual void OnHiding() {}
  virtual void OnHidden() {}

  // What the three kinds of elements tell of themselves.
  struct Parts {
    UIAnimationBehavior& Show;
    UIAnimationBehavior& Hide;
    engine::RectTransform* Rect;  // what moves
    UIRestValues& RestValues;     // of that
    bool DeactivatesWhenHidden;
  };
  virtual Parts GetParts() = 0;
  virtual void LogMissingAnimation(std::string_view verb) const;

  // And what they do besides, in this order.
  virtual void SwitchOn() {}                                          // what is to be seen, before it moves
  virtual void PlayAlong(const Animation::UIAnimation& animation) {}  // as its show or hide begins
  virtual void OnSettled(bool isShown) {}                             // it is Shown now, or Hidden
  virtual void SwitchOff() {}                                         // after OnHidden
  virtual void OnGone() {}                                            // and nobody wants it back

  // False if it needn't come, or can't.
  bool BeginShow();
  void BeginHide(bool instantHide);
  void SetHidden() { _state = UI::VisibilityState::Hidden; }  // the first state of an element that was set up

  void OnEnable() override;

private:
  enum class Change { None, Show, Hide };

  void Start(Change change, bool instant);
  bool Stop(Change change);
  // Whether this change still runs: nobody stopped it or wished for another.
  bool IsRunning(uint32_t number) const { return _change != Change::None && number == _changeCount; }
  engine::Routine Run(uint32_t number, bool shows, bool instant);
  void CompleteShow();
  void CompleteHide();

  UI::VisibilityState _state = UI::VisibilityState::Showing;
  Change _change = Change::None;  // what runs
  uint32_t _changeCount = 0;
  int _hiddenCount = 0;
  mutable engine::Ref<engine::Canvas> _canvas;
  mutable engine::Ref<engine::CanvasGroup> _canvasGroup;
};

}  // namespace Orvo::UI
