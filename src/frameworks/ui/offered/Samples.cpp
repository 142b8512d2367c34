/*
 * Shows how a component opens a popup or an alert through UIManager, and how a popup asks in a
 * message box before it hides itself.
 */
#include "frameworks/ui/offered/Samples.h"

#include "engine/base/Log.h"
#include "engine/data/Assets.h"
#include "frameworks/ui/UIPopup/UIManager.h"

namespace Orvo::UI {

using namespace engine;

DESCRIBE(UIBasicSample) {
  METHODS(OnOpenPopupClick, OnShowAlertClick);
}
DESCRIBE(UISamplePopup) {
  BASE(UIPopup);
  METHODS(OnHidePopupClick, OnCancelClick);
}
DESCRIBE(UISampleView) {
  BASE(UIView);
}

void UIBasicSample::OnOpenPopupClick() {
  Log::Info("Click open popup", this);
  UIManager::ShowPopup("MessageBox");
}

void UIBasicSample::OnShowAlertClick() {
  Log::Info("Click Show Alert", this);
  UIManager::ShowAlert("Fire in the hole!", AlertType::Error);
}

void UISamplePopup::OnHidePopupClick() {
  // Runs when the player answers, not during the click. Accept alone hides this popup; another
  // answer leaves it open, and both return true.
  auto answer = [this](UIMessageBox::MessageBoxAction action) {
    if (action == UIMessageBox::MessageBoxAction::Accept) Hide(false);
    return true;
  };
  UIManager::ShowMessage("Confirm", "Are you sure to buy this item?", UIMessageBox::MessageBoxType::Yes_No,
                         {this, answer});
}

}  // namespace Orvo::UI
