#include "frameworks/ui/UIPopup/UIManager.h"

#include "engine/app/Application.h"
#include "engine/base/Log.h"
#include "engine/data/Store.h"

namespace Orvo::UI {

using namespace engine;

DESCRIBE(UIManager) {
  FIELDS(UICamera, showDebugLog, _alertManager, _alertEffectManager, _popupManager);
}

void UIManager::OnInstanceWake() {
  if (!_popupManager) _popupManager = GetComponentInChildren<UIPopupManager>();
  if (!_alertManager) _alertManager = GetComponentInChildren<UIAlertManager>();
  if (!_alertEffectManager) _alertEffectManager = GetComponentInChildren<UIAlertEffectManager>();
  Log::SetLevel(LogLevel::Error);
}

// Tells what happened to the saved game, one after the other and never in place of another question.
void UIManager::OnUpdate() {
  UIPopup* question = GetPopup("MessageBox");
  if (question && question->VisibilityState() != VisibilityState::Hidden) return;
  if (std::optional<std::string> notice = Store::TakeNotice()) {
    ShowMessage("Saved game", *notice, UIMessageBox::MessageBoxType::OK, [](UIMessageBox::MessageBoxAction) {
      if (!Store::IsOpen()) Application::Quit();  // nothing could be played but this notice
      return true;
    });
  }
}

namespace {
UIPopupManager* Popups() {
  UIManager* manager = UIManager::Instance();
  return manager ? manager->PopupManager() : nullptr;
}
}  // namespace

void UIManager::ShowPopup(const std::string& popupName, std::any param) {
  if (UIPopupManager* popups = Popups()) return popups->ShowPopup(popupName, std::move(param));
  Log::Error("no UI manager could show the popup " + popupName);
}

Task<> UIManager::ShowPopupWaitToHide(std::string popupName, std::any param) {
  ShowPopup(popupName, std::move(param));
  UIManager* manager = Instance();
  Ref<UIPopup> popup = manager ? manager->GetPopup(popupName) : nullptr;
  if (!popup) co_return;
  // One that is still closing has to close once more. Its visits may be too short to be seen frame by frame.
  int closings = popup->VisibilityState() == VisibilityState::Hiding ? 2 : 1;
  int hiddenCount = popup->HiddenCount() + closings;
  while (popup && popup->HiddenCount() < hiddenCount) co_await NextFrame();
}

UIPopup* UIManager::GetPopup(std::string_view popupName) const {
  return _popupManager ? _popupManager->GetPopup(popupName) : nullptr;
}

UIPopup* UIManager::GetVisiblePopup(std::string_view popupName) {
  UIPopupManager* popups = Popups();
  return popups ? popups->GetVisiblePopup(popupName) : nullptr;
}

UIPopup* UIManager::GetTopVisiblePopup() {
  UIPopupManager* popups = Popups();
  return popups ? popups->GetTopVisiblePopup() : nullptr;
}

int UIManager::GetVisiblePopupCount() {
  UIPopupManager* popups = Popups();
  return popups ? static_cast<int>(popups->VisiblePopups().size()) : 0;
}

void UIManager::HideAllPopups(bool instantHide) {
  if (UIPopupManager* popups = Popups()) popups->HideAllPopups(instantHide);
}

void UIManager::DestroyAllPopups() {
  if (UIPopupManager* popups = Popups()) popups->DestroyAllPopups();
}

void UIManager::ShowAlert(const std::string& message, AlertType type, const Sprite* customIcon) {
  ShowAlertMessage(message, type, customIcon);
}

void UIManager::ShowAlertMessage(const std::string& message, AlertType type, const Sprite* customIcon) {
  UIManager* manager = Instance();
  if (manager && manager->_alertEffectManager) {
    manager->_alertEffectManager->ShowAlertMessage(message, type, customIcon);
  }
}

void UIManager::ShowMessage(std::string title, std::string message, UIMessageBox::MessageBoxType type,
                            UIMessageBox::OnMessageBoxAction callback) {
  UIPopupManager* popups = Popups();
  if (!popups) return Log::Error("no UI manager could ask: " + message);
  popups->ShowMessageDialog(std::move(title), std::move(message), type, std::move(callback));
}

}  // namespace Orvo::UI
