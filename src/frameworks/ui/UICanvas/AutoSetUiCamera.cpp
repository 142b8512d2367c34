/*
 * Gives a canvas the UI manager's camera when it wakes.
 */
#include "frameworks/ui/UICanvas/AutoSetUiCamera.h"

#include "frameworks/ui/UIPopup/UIManager.h"

namespace Orvo::UI {

DESCRIBE(AutoSetUiCamera) {
  FIELDS(canvas);
}

void AutoSetUiCamera::OnWake() {
  if (!canvas) canvas = GetComponent<engine::Canvas>();
  Setup();
}

void AutoSetUiCamera::Setup() {
  UIManager* manager = UIManager::Instance();
  // A camera that the canvas already has is kept.
  if (canvas && !canvas->WorldCamera() && manager && manager->UICamera)
    canvas->SetWorldCamera(manager->UICamera);
}

}  // namespace Orvo::UI
