#pragma once

#include "frameworks/ui/UIAnimation/UIShowable.h"

namespace Orvo::UI {

// Shows and hides its own element, and can keep it moving in a loop. Its object needs a canvas. A fresh one
// counts as being shown: Show works after the first Hide.
class UIAnimationComponent : public UIShowable {
  COMPONENT(UIAnimationComponent)
public:
  bool DeactiveObjectWhenHide = false;  // else only its canvas is switched off
  UIAnimationBehavior ShowBehavior{UI::Animation::AnimationType::Show};
  UIAnimationBehavior HideBehavior{UI::Animation::AnimationType::Hide};
  UIAnimationBehavior LoopBehavior{UI::Animation::AnimationType::Loop};

  void Show() { BeginShow(); }
  void Hide(bool instantHide) { BeginHide(instantHide); }

  void StartLoopAnimation();
  void ResetLoopAnimation();
  void StopLoopAnimation();
  engine::Vector3 CurrentStartPosition() const { return StartPosition; }

protected:
  Parts GetParts() override { return {ShowBehavior, HideBehavior, GetRect(), *this, DeactiveObjectWhenHide}; }
};

// A part of a popup that is switched on and off as a whole: its content, or the cover behind it.
class UIContainer : public UIRestValues {
public:
  static constexpr bool DEFAULT_DISABLE_CANVAS = true;
  static constexpr bool DEFAULT_DISABLE_OBJECT = true;
  static constexpr bool DEFAULT_DISABLE_GRAPHIC_RAYCASTER = true;
  static constexpr bool DEFAULT_ENABLED = true;

  engine::Ref<engine::RectTransform> RectTransform;
  engine::Ref<engine::Canvas> Canvas;  // may be none; it is the raycaster too
  engine::Ref<engine::CanvasGroup> CanvasGroup;
  // What Disable switches off. Without DisableCanvas the raycaster stays on too.
  bool DisableCanvas = DEFAULT_DISABLE_CANVAS;
  bool DisableObject = DEFAULT_DISABLE_OBJECT;
  bool DisableGraphicRaycaster = DEFAULT_DISABLE_GRAPHIC_RAYCASTER;
  bool Enabled = DEFAULT_ENABLED;  // without it Enable does nothing

  virtual void Disable();
  virtual void Enable();
  // Finds the canvas and the group, and captures the rest values.
  virtual void Init();
  // The flags only.
  void Reset();
  void FullScreen(bool resetScaleToOne);

protected:
  engine::RectTransform* RestingRect() const override { return RectTransform; }
  DESCRIBED(UIContainer)
};

}  // namespace Orvo::UI
