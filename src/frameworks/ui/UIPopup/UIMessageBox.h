#pragma once

#include <string>

#include "engine/base/Callback.h"
#include "engine/ui/Label.h"
#include "frameworks/ui/UIButton/UIQDTab.h"
#include "frameworks/ui/UIPopup/UIPopup.h"

namespace Orvo::UI {

// A question with a title, a text and one of four sets of buttons. Opened by UIManager::ShowMessage.
class UIMessageBox : public UIPopup {
  COMPONENT(UIMessageBox)
public:
  enum class MessageBoxType { OK, OK_Cancel, Yes_No, Confirm_Cancel };
  enum class MessageBoxAction { Accept, Deny, AdsAccept };
  // True lets the box close.
  using OnMessageBoxAction = engine::Callback<bool(MessageBoxAction)>;

  struct MessageBoxParam {
    UIMessageBox::MessageBoxType MessageBoxType = UIMessageBox::MessageBoxType::OK;
    OnMessageBoxAction OnMessageBoxActionCallback;  // none, or its owner is gone: closes
    engine::Callback<void()> OnMessageBoxShow;
    std::string MessageTitle, MessageBody;

    bool ExcuteAccept() const { return Answer(MessageBoxAction::Accept); }
    bool ExcuteDeny() const { return Answer(MessageBoxAction::Deny); }
    bool ExcuteAdsAccept() const { return Answer(MessageBoxAction::AdsAccept); }

  private:
    bool Answer(MessageBoxAction action) const;
  };
  MessageBoxParam* MessageBoxParameter() { return ParameterAs<MessageBoxParam>(); }

  void OnOKClick();
  void OnYesClick() { OnOKClick(); }
  void OnCancelClick();
  void OnNoClick() { OnCancelClick(); }

protected:
  void OnShowing() override;

private:
  void SetupData();

  engine::Ref<UIQDToggle> _qdTglOK, _qdTglOKCancel, _qdTglYesNo, _qdTglConfirmCancel;
  engine::Ref<engine::Label> _tmpTitle, _tmpMessage;
};

}  // namespace Orvo::UI
