/*
 * Switches a rect and its optional canvas on and off together. Init has to run first, since it
 * finds the canvas that Enable and Disable work on.
 */
#include "frameworks/ui/UIAnimation/UIContainer.h"

#include "frameworks/core/Utils/RectTransformExtensions.h"

namespace Orvo::UI {

DESCRIBE(UIContainer) {
  BASE(UIRestValues);
  FIELDS(RectTransform, Canvas, CanvasGroup, DisableCanvas, DisableObject, DisableGraphicRaycaster, Enabled);
}

void UIContainer::Disable() {
  if (!RectTransform) return;
  // This doesn't depend on the canvas, so a container without one can still be switched off.
  if (DisableObject) RectTransform->Owner()->SetActive(false);
  if (!DisableCanvas || !Canvas) return;
  Canvas->SetDrawn(false);
  if (DisableGraphicRaycaster) Canvas->SetTakesPointer(false);
}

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
  // Such a container stays off, as Enable turns it away too.
  if (!Enabled) return Disable();
  UpdateStartValues();
  if (!Canvas) return;
  // The canvas stays undrawn and deaf to the pointer until Enable; the object's active flag isn't
  // touched.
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
