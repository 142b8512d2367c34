/*
 * Runs an element's loop animation and switches the parts of a popup on and off. Starting a loop
 * first clears away the one before it, then builds new tweens around the stored rest values. A
 * container looks up its canvas in Init; after that Enable and Disable switch its object, its
 * drawing and its pointer input. Without a canvas they switch only the object.
 */
#include "frameworks/ui/UIAnimation/UIAnimationComponent.h"

#include "frameworks/core/Utils/RectTransformExtensions.h"
#include "frameworks/ui/UIAnimation/UIAnimator.h"

namespace Orvo::UI {

using Animation::AnimationType;
using Animation::UIAnimator;

DESCRIBE(UIAnimationComponent) {
  BASE(UIShowable);
  FIELDS(DeactiveObjectWhenHide, ShowBehavior, HideBehavior, LoopBehavior);
}
DESCRIBE(UIContainer) {
  BASE(UIRestValues);
  FIELDS(RectTransform, Canvas, CanvasGroup, DisableCanvas, DisableObject, DisableGraphicRaycaster, Enabled);
}

void UIAnimationComponent::StartLoopAnimation() {
  const Animation::UIAnimation& loop = LoopBehavior.Animation;
  if (!loop.Enabled()) return;
  // Rewinding comes before the kill: both find the tweens by id, and after a kill without
  // completion none would be left to bring the element back.
  ResetLoopAnimation();
  UIAnimator::StopAnimations(GetRect(), AnimationType::Loop, false);
  UIAnimator::MoveLoop(GetRect(), loop, StartPosition);
  UIAnimator::RotateLoop(GetRect(), loop, StartRotation);
  UIAnimator::ScaleLoop(GetRect(), loop);
  UIAnimator::FadeLoop(GetRect(), loop);
}

void UIAnimationComponent::ResetLoopAnimation() {
  UIAnimator::ResetAnimations(GetRect(), AnimationType::Loop);
}

void UIAnimationComponent::StopLoopAnimation() {
  UIAnimator::StopAnimations(GetRect(), AnimationType::Loop, true);
}

void UIContainer::Disable() {
  if (!RectTransform) return;
  if (DisableObject) RectTransform->Owner()->SetActive(false);
  if (!DisableCanvas || !Canvas) return;
  Canvas->SetDrawn(false);
  if (DisableGraphicRaycaster) Canvas->SetTakesPointer(false);
}

// Ignores the Disable flags and switches everything on, so a flag changed in between cannot leave
// a part off.
void UIContainer::Enable() {
  if (!Enabled || !RectTransform) return;
  RectTransform->Owner()->SetActive(true);
  if (!Canvas) return;
  Canvas->SetDrawn(true);
  Canvas->SetTakesPointer(true);
}

void UIContainer::Init() {
  if (!RectTransform) return;
  Canvas = RectTransform->GetComponent<engine::Canvas>();
  CanvasGroup = RectTransform->GetComponent<engine::CanvasGroup>();
  // A container that is not enabled is switched off and skips the capture; an enabled one stays
  // undrawn until Enable.
  if (!Enabled) return Disable();
  UpdateStartValues();
  if (!Canvas) return;
  Canvas->SetDrawn(false);
  Canvas->SetTakesPointer(false);
}

void UIContainer::Reset() {
  DisableCanvas = DEFAULT_DISABLE_CANVAS;
  DisableObject = DEFAULT_DISABLE_OBJECT;
  DisableGraphicRaycaster = DEFAULT_DISABLE_GRAPHIC_RAYCASTER;
  Enabled = DEFAULT_ENABLED;
}

void UIContainer::FullScreen(bool resetScaleToOne) {
  if (RectTransform) RectTransformExtensions::FullScreen(RectTransform, resetScaleToOne);
}

}  // namespace Orvo::UI
