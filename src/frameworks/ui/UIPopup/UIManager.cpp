/*
 * Passes static calls for popups, alerts and messages on to the managers held by the current
 * UIManager. Where the instance or the manager is missing, queries return null, zero or false,
 * ShowPopup and ShowMessage log an error, and the other calls do nothing. A routine begun in
 * OnStart also takes notices from the store and shows them in the message box, one after another.
 */
#include "frameworks/ui/UIPopup/UIManager.h"

#include "engine/app/Application.h"
#include "engine/app/Driver.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/data/Store.h"
#include "engine/scene/Scenes.h"

namespace Orvo::UI {

using namespace engine;

DESCRIBE(UIManager) {
  FIELDS(UICamera, showDebugLog, _alertManager, _alertEffectManager, _messages, _popupManager);
  type.Method("ShowPopup", &UIManager::ShowPopupByName);
  type.Method("OpenFromScreen", &UIManager::OpenFromScreenByName);
}

namespace {
const bool hasStep = [] {
  Driver::AddStep("popup", "opens one by its template's name",
                  [](std::string_view name, std::string& answer) {
                    // The template has to carry a UIPopupController as well; a template of another
                    // kind is refused like an unknown name.
                    if (!Templates::Exists(name) || !Templates::Find<UIPopupController>(name))
                      return Refuse(answer, "there is no such popup");
                    UIManager::ShowPopup(std::string(name));
                    // The popup appears only in the next frame, and one with nothing to show needs
                    // time to close again before the check below.
                    Application::Current()->StepFor(3 * Driver::Frame);
                    const UIPopup* popup = UIManager::Instance()->GetPopup(name);
                    // Relies on the order of the enum: Hiding and whatever follows it count as
                    // closed.
                    if (popup && popup->VisibilityState() < VisibilityState::Hiding) return true;
                    return Refuse(answer, "it closed at once: it has to be told what to show");
                  });
  return true;
}();
}  // namespace

void UIManager::ShowPopupByName(Component*, const Argument& popupName) {
  ShowPopup(std::string(popupName.Text));
}
void UIManager::OpenFromScreenByName(Component*, const Argument& popupName) {
  OpenFromScreen(std::string(popupName.Text));
}

void UIManager::OnInstanceWake() {
  // References that are set already win; only empty ones are looked up among the children.
  if (!_popupManager) _popupManager = GetComponentInChildren<UIPopupManager>();
  if (!_alertManager) _alertManager = GetComponentInChildren<UIAlertManager>();
  if (!_alertEffectManager) _alertEffectManager = GetComponentInChildren<UIAlertEffectManager>();
  if (!_messages) _messages = GetComponentInChildren<UIMessages>();
  Log::SetLevel(LogLevel::Error);
}

void UIManager::OnStart() {
  StartRoutine(TellOfSavedGame());
}

Routine UIManager::TellOfSavedGame() {
  // The wait stands in the loop header, so each continue below lets a frame pass instead of
  // spinning.
  for (;; co_await NextFrame()) {
    UIPopup* question = GetPopup("MessageBox");
    const bool isAsking =
        question && (question->IsComing() || question->VisibilityState() != VisibilityState::Hidden);
    if (isAsking) continue;  // one at a time, but also in a lesson, which may last
    // Taken only while the box is free, since showing it again during another question would
    // merely replace that question's parameter.
    std::optional<std::string> notice = Store::TakeNotice();
    if (!notice) continue;
    UIMessageBox::MessageBoxParam message;
    message.MessageTitle = "Saved game";
    message.MessageBody = *notice;
    co_await ShowPopupWaitToHide("MessageBox", std::move(message));
    // Checked after the box has closed, so the notice can be read before the game quits.
    if (!Store::IsOpen()) Application::Quit();  // there is no game behind it
  }
}

namespace {
// Null both without an instance and without a popup manager, so callers need a single test.
UIPopupManager* Popups() {
  UIManager* manager = UIManager::Instance();
  return manager ? manager->PopupManager() : nullptr;
}
}  // namespace

void UIManager::ShowPopup(const std::string& popupName, std::any param) {
  if (UIPopupManager* popups = Popups()) return popups->ShowPopup(popupName, std::move(param));
  Log::Error("no UI manager could show the popup " + popupName);
}

void UIManager::OpenFromScreen(const std::string& popupName, std::any param) {
  const UIPopup* coming = GetComingPopup();
  // If the coming popup is the one asked for, it gets the new parameter. Instance() needs no check
  // here, because a coming popup can only be found through it.
  if (!coming || coming == Instance()->GetPopup(popupName)) ShowPopup(popupName, std::move(param));
}

Task<> UIManager::ShowPopupWaitToHide(std::string popupName, std::any param) {
  // Looks the popup up anew on each call, because the old one may be destroyed while the loop
  // below waits.
  auto find = [&] { return Instance() ? Instance()->GetPopup(popupName) : nullptr; };
  // The last visit first, after which it may be made anew.
  for (UIPopup* old = find(); old && old->Controller()->IsHidding(); old = find()) co_await NextFrame();
  ShowPopup(popupName, std::move(param));
  // The wait compares hide counts: if the count is 2 after the call, it ends at 3. It also ends
  // when the popup is destroyed and this reference turns empty, and at once if no popup was made.
  Ref<UIPopup> popup = find();
  // Its visit may be too short to be seen frame by frame.
  const int visits = popup ? popup->HiddenCount() : 0;
  while (popup && popup->HiddenCount() == visits) co_await NextFrame();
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

UIPopup* UIManager::GetComingPopup() {
  UIPopupManager* popups = Popups();
  return popups ? popups->GetComingPopup() : nullptr;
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

Task<> UIManager::Tell(Message message) {
  UIMessages* messages = Instance() ? Instance()->_messages.Get() : nullptr;
  if (messages) co_await messages->Tell(std::move(message));
}

bool UIManager::IsQuiet() {
  const UIMessages* messages = Instance() ? Instance()->_messages.Get() : nullptr;
  // Also false where there are no messages to ask, so a caller that waits for quiet would go on
  // waiting there.
  return messages && messages->IsQuiet();
}

void UIManager::ShowAlertMessage(const std::string& message, AlertType type, const Sprite* customIcon) {
  UIManager* manager = Instance();
  // Messages give way even if there is no effect manager to show the alert.
  if (manager && manager->_messages) manager->_messages->MakeWayForAnswer();
  if (manager && manager->_alertEffectManager) {
    manager->_alertEffectManager->ShowAlertMessage(message, type, customIcon);
  }
}

void UIManager::ShowMessage(std::string title, std::string message, UIMessageBox::MessageBoxType type,
                            UIMessageBox::OnMessageBoxAction callback) {
  UIPopupManager* popups = Popups();
  // The callback is dropped along with the question, so the caller gets no answer.
  if (!popups) return Log::Error("no UI manager could ask: " + message);
  popups->ShowMessageDialog(std::move(title), std::move(message), type, std::move(callback));
}

}  // namespace Orvo::UI
