/*
 * Fills a message box from its parameter and turns clicks into answers. Showing it picks the
 * button set, writes the texts and then runs the show callback. A click asks the parameter's
 * callback, and the box hides only if that returns true or there is none.
 */
#include "frameworks/ui/UIPopup/UIMessageBox.h"

#include "engine/base/Log.h"

namespace Orvo::UI {

DESCRIBE(UIMessageBox) {
  BASE(UIPopup);
  FIELDS(_qdTglOK, _qdTglOKCancel, _qdTglYesNo, _qdTglConfirmCancel, _tmpTitle, _tmpMessage);
  METHODS(OnOKClick, OnYesClick, OnCancelClick, OnNoClick);
}

bool UIMessageBox::MessageBoxParam::Answer(MessageBoxAction action) const {
  // The answer may open the next question, whose parameter takes this one's place.
  OnMessageBoxAction callback = OnMessageBoxActionCallback;
  return !callback || callback(action);
}

void UIMessageBox::OnOKClick() {
  // Without a parameter a click does nothing and the box stays open.
  if (MessageBoxParam* param = MessageBoxParameter(); param && param->ExcuteAccept()) Hide(false);
}

void UIMessageBox::OnCancelClick() {
  if (MessageBoxParam* param = MessageBoxParameter(); param && param->ExcuteDeny()) Hide(false);
}

void UIMessageBox::OnShowing() {
  UIPopup::OnShowing();
  SetupData();
  // It may ask the next question, whose parameter takes this one's place.
  MessageBoxParam* param = MessageBoxParameter();
  // The temporary copy lives until the call ends, even if the parameter is replaced meanwhile.
  if (param) engine::Callback<void()>(param->OnMessageBoxShow)();
}

void UIMessageBox::SetupData() {
  MessageBoxParam* param = MessageBoxParameter();
  if (!param) return engine::Log::Error("Message box has no param??", this);

  // Stays null if the toggle for the type is unset; the texts are written all the same.
  UIQDToggle* buttons = nullptr;
  switch (param->MessageBoxType) {
    case MessageBoxType::OK:
      buttons = _qdTglOK;
      break;
    case MessageBoxType::OK_Cancel:
      buttons = _qdTglOKCancel;
      break;
    case MessageBoxType::Yes_No:
      buttons = _qdTglYesNo;
      break;
    case MessageBoxType::Confirm_Cancel:
      buttons = _qdTglConfirmCancel;
      break;
  }

  if (buttons) buttons->Show();
  if (_tmpTitle) _tmpTitle->SetText(param->MessageTitle);
  if (_tmpMessage) _tmpMessage->SetText(param->MessageBody);
}

}  // namespace Orvo::UI
