#pragma once

#include "engine/describe/Describe.h"
#include "engine/ui/Canvas.h"
#include "frameworks/ui/UIAnimation/UIAnimation.h"

// Elements that move, and those that come and go with an animation.

namespace Orvo::UI {

enum class VisibilityState { Showing, Shown, Hiding, Hidden };

// Where an element belongs and how it looks when nothing moves it, and the way back there. Screens store
// these values or capture them.
class UIRestValues {
public:
  engine::Vector3 StartPosition;  // anchored
  engine::Vector3 StartRotation;
  engine::Vector3 StartScale{1, 1, 1};
  float StartAlpha = 1;

  virtual ~UIRestValues() = default;

  // Restores all, and lets the element be touched again.
  virtual void ResetToStartValues();
  virtual void ResetPosition();
  virtual void ResetRotation();
  virtual void ResetScale();
  virtual void ResetAlpha();

  // Takes what the element shows now.
  virtual void UpdateStartValues();
  virtual void UpdateStartPosition();
  virtual void UpdateStartRotation();
  virtual void UpdateStartScale();
  virtual void UpdateStartAlpha();

protected:
  virtual engine::RectTransform* RestingRect() const = 0;
  DESCRIBED(UIRestValues)
};

// Base of all animated elements. It captures how the element stands when it wakes.
class UIBaseComponent : public engine::Component, public UIRestValues {
  COMPONENT(UIBaseComponent)
public:
  engine::RectTransform* RectTransform() const { return GetRect(); }

  int OrderInParent() const { return Owner()->SiblingIndex(); }
  void SetOrderInParent(int order) { Owner()->SetSiblingIndex(order); }
  void BringForward() { SetOrderInParent(OrderInParent() + 1); }
  void BringBackward() { SetOrderInParent(std::max(0, OrderInParent() - 1)); }
  void MoveToTop();
  void MoveToBack() { SetOrderInParent(0); }

  // For a host that has a back key. True: it was used up here.
  virtual bool OnBackClick();

protected:
  void OnWake() override;
  engine::RectTransform* RestingRect() const override { return GetRect(); }
};

// Base of what comes and goes with an animation: popups, views and animated parts. It goes from Hidden over
// Showing to Shown, and over Hiding back.
//
// A show begins one frame after it was asked for; a hide begins at once, and an instant one has ended when
// the call returns. Hooks may show, hide or destroy the element again: the newest wish wins.
class UIShowable : public UIBaseComponent {
  COMPONENT(UIShowable)
public:
  engine::SceneEvent OnShowingEvent, OnShownEvent, OnHidingEvent, OnHiddenEvent;

  UI::VisibilityState VisibilityState() const { return _state; }
  // A show was asked for and hasn't ended yet.
  bool IsComing() const { return _change == Change::Show; }
  // How often it has become Hidden. Whoever waits for that sees it even if it was shown only for a moment.
  int HiddenCount() const { return _hiddenCount; }

  engine::Canvas* Canvas() const;
  engine::CanvasGroup* CanvasGroup() const;

  // Ends a running show where it would have ended, as Shown, or a running hide as Hidden. No hooks run.
  void StopShow();
  void StopHide();
  // Ends a running hide at once, with its hooks. False if there is none.
  bool FinishHide();

protected:
  // For the screens that derive from it. Where an element fills itself: OnShowing.
  virtual void OnShowing() { OnShowingEvent(); }
  virtual void OnShown() { OnShownEvent(); }
  virtual void OnHiding() { OnHidingEvent(); }
  virtual void OnHidden() { OnHiddenEvent(); }

  // What popups, views and animated parts each provide for the common code.
  struct Parts {
    UIAnimationBehavior& Show;
    UIAnimationBehavior& Hide;
    engine::RectTransform* Rect;  // what moves
    UIRestValues& RestValues;     // those of Rect
    bool DeactivatesWhenHidden;
  };
  virtual Parts GetParts() = 0;
  virtual void LogMissingAnimation(std::string_view verb) const;

  // Hooks for the same three kinds, in the order in which they are called.
  virtual void SwitchOn() {}                                          // shows its canvas or object
  virtual void PlayAlong(const Animation::UIAnimation& animation) {}  // when its show or hide begins
  virtual void OnSettled(bool isShown) {}                             // it has become Shown or Hidden
  virtual void SwitchOff() {}                                         // after OnHidden
  virtual void OnGone() {}                                            // last, unless a new show was asked for

  // False if it is already shown or coming, or has no animation to come with.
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
  Change _change = Change::None;  // the one that is running
  uint32_t _changeCount = 0;
  int _hiddenCount = 0;
  mutable engine::Ref<engine::Canvas> _canvas;
  mutable engine::Ref<engine::CanvasGroup> _canvasGroup;
};

}  // namespace Orvo::UI
