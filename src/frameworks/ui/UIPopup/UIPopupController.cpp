/*
 * Passes requests to show or hide on to the popup on the same object, and lets through only those
 * that fit its state. That state lives in the popup and is asked anew each time; the controller
 * keeps no copy.
 */
#include "frameworks/ui/UIPopup/UIPopupController.h"

#include "engine/base/Log.h"
#include "frameworks/ui/UIPopup/UIManager.h"

namespace Orvo::UI {

DESCRIBE_ENUM(AfterHideBehaviour, Disable, Destroy)
DESCRIBE(UIPopupController) {
  FIELDS(AfterHideBehaviour, AlwaysOnTop, IsScreen, DeactiveObjectWhenHide, ShowOverlay, CloseByClickOutside,
         CloseByBackButton, DestroyOnLoadScene, FadeContent, ShowBehavior, HideBehavior);
}

UIPopup* UIPopupController::Popup() const {
  return GetComponent<UIPopup>();
}

UIPopupManager* UIPopupController::PopupManager() const {
  if (_popupManager) return _popupManager;
  UIManager* manager = UIManager::Instance();
  return manager ? manager->PopupManager() : nullptr;
}

bool UIPopupController::IsHidding() const {
  // One that was deactivated meanwhile would never end: it is shown at once.
  UIPopup* popup = Popup();
  return popup && popup->VisibilityState() == VisibilityState::Hiding && popup->IsActiveAndEnabled();
}

void UIPopupController::Show(std::any param) {
  // The parameter is dropped here and nothing is tried again; UIPopupManager::ShowPopup waits for
  // the end of the hide instead.
  if (IsHidding()) return engine::Log::Info("Popup is hiding, pls wait", this);
  if (UIPopup* popup = Popup()) popup->Show(std::move(param));
}

void UIPopupController::Hide(bool instantHide) {
  UIPopup* popup = Popup();
  if (popup && popup->VisibilityState() == VisibilityState::Shown) popup->Hide(instantHide);
}

void UIPopupController::DoDestroy() {
  if (!Popup()) return;
  engine::Log::Warning("Destroy " + Name(), this);
  // Before Destroy, since Forget still asks the controller for its popup.
  if (UIPopupManager* manager = PopupManager()) manager->Forget(this);
  engine::Destroy(Owner());
}

}  // namespace Orvo::UI
