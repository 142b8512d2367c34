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

}  // namespace Orvo::UI
