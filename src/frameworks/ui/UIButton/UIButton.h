#pragma once

#include <functional>

#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "frameworks/ui/UIAnimation/UIAnimation.h"
#include "frameworks/ui/UIAnimation/UIShowable.h"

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

// How a button reacts to one kind of pointer event.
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

// Passes pointer events on under other names, since UIButton's settings have the names of the events.
class UIButtonPointers : public UIBaseComponent,
                         public engine::HoverListener,
                         public engine::PressListener,
                         public engine::ClickListener {
  COMPONENT(UIButtonPointers)
public:
  void OnPointerEnter(const engine::PointerEvent& event) override;
  void OnPointerExit(const engine::PointerEvent& event) override;
  void OnPointerDown(const engine::PointerEvent& event) override;
  void OnPointerUp(const engine::PointerEvent& event) override;
  void OnPointerClick(const engine::PointerEvent& event) override;

protected:
  virtual void OnPointer(UIButtonBehaviorType what) = 0;
};

// Sits beside the engine's button and gives it more ways to answer: double and long clicks, hovering, press
// and release, each with its own animation, sound and action. It counts real time, so it works while the game
// stands still.
//
// A double click comes as OnClick, OnClick, OnDoubleClick: single clicks never wait for a second one.
class UIButton : public UIButtonPointers {
  COMPONENT(UIButton)
public:
  // Raised after each reaction of any button.
  static engine::Event<UIButton*, UIButtonBehaviorType>& OnUIButtonAction();

  bool AllowMultipleClicks = true;                  // false: locked for a moment after each click
  float DisableButtonBetweenClicksInterval = 0.1f;  // that moment
  // In seconds. 0 makes every press a long click, and double clicks impossible. Reset sets the usual values.
  float LongClickRegisterInterval = 0, DoubleClickRegisterInterval = 0;
  UIButtonBehavior OnPointerEnter{UIButtonBehaviorType::OnPointerEnter};
  UIButtonBehavior OnPointerExit{UIButtonBehaviorType::OnPointerExit};
  UIButtonBehavior OnPointerDown{UIButtonBehaviorType::OnPointerDown};
  UIButtonBehavior OnPointerUp{UIButtonBehaviorType::OnPointerUp};
  UIButtonBehavior OnClick{UIButtonBehaviorType::OnClick};
  UIButtonBehavior OnDoubleClick{UIButtonBehaviorType::OnDoubleClick};
  UIButtonBehavior OnLongClick{UIButtonBehaviorType::OnLongClick};

  // The engine's button on the same object.
  engine::Button* Button() const;
  engine::CanvasGroup* CanvasGroup() const;
  bool Interactable() const { return Button() && Button()->Interactable(); }
  void SetInteractable(bool interactable);

  virtual void Reset();
  void EnableButton() { SetInteractable(true); }
  void DisableButton() { SetInteractable(false); }
  // Locks it for a while.
  void DisableButton(float duration);

  // As if a pointer had done it.
  void ExecuteClick();
  void ExecuteDoubleClick();
  void ExecuteLongClick();
  void ExecutePointerEnter();
  void ExecutePointerExit();
  void ExecutePointerDown();
  void ExecutePointerUp();

  UIButtonBehavior& Behavior(UIButtonBehaviorType type);
  bool BehaviorEnabled(UIButtonBehaviorType behaviorType) { return Behavior(behaviorType).Enabled; }

protected:
  void OnPointer(UIButtonBehaviorType what) override;
  void OnDisable() override;

private:
  friend struct UIButtonBehavior;

  void Run(UIButtonBehavior& behavior);
  void RunClickOf(UIButtonBehavior& behavior);
  void RunHover(UIButtonBehavior& behavior);
  void InitiateClick();
  engine::Routine LockAfterFrame();
  engine::Routine WaitForSecondClick();
  engine::Routine WaitForLongClick();
  void RegisterLongClick();
  void ResetLongClick();
  void Release();

  mutable engine::Ref<engine::Button> _button;
  mutable engine::Ref<engine::CanvasGroup> _canvasGroup;
  bool _startValuesTaken = false;
  bool _pressed = false;
  bool _clickedOnce = false;  // a second click now is a double click
  float _doubleClickTimeoutCounter = 0;
  bool _executedLongClick = false;  // the release that ends it is no click
  float _longClickTimeoutCounter = 0;
  engine::RoutineHandle _longClickRegisterRoutine, _disableButtonRoutine;
};

// The main action of a screen, the other choice, and what can't be had now.
enum class UIButtonKind { Primary, Secondary, Disabled };

struct UIButtonColors {
  const engine::Sprite* Sprite = nullptr;
  engine::Color OutlineColor;  // of all texts on it
  DESCRIBED(UIButtonColors)
};

// Gives a button the look of its kind; that of a disabled one while it can't be pressed.
class UIButtonLook : public engine::Component {
  COMPONENT(UIButtonLook)
public:
  UIButtonKind Kind = UIButtonKind::Primary;
  // At once: also in the frame in which the button appears.
  void SetKind(UIButtonKind kind) {
    Kind = kind;
    Refresh();
  }

protected:
  void OnWake() override;
  void OnEnable() override { Refresh(); }
  void OnUpdate() override { Refresh(); }

private:
  void Refresh();

  std::vector<UIButtonColors> _colors;  // by kind

  engine::Ref<engine::Button> _button;
  engine::Ref<engine::Image> _image;
  int _shown = -1;
};

}  // namespace Orvo::UI
