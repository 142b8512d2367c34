#pragma once

#include "frameworks/ui/UIPopup/UIPopup.h"
#include "frameworks/ui/UIPopup/UIView.h"

namespace Orvo::UI {

// Small examples of how screens use the framework.
class UIBasicSample : public engine::Component {
  COMPONENT(UIBasicSample)
public:
  void OnOpenPopupClick();
  void OnShowAlertClick();
};

class UISamplePopup : public UIPopup {
  COMPONENT(UISamplePopup)
public:
  void OnHidePopupClick();  // asks first
  void OnCancelClick() { Hide(false); }
};

class UISampleView : public UIView {
  COMPONENT(UISampleView)
};

}  // namespace Orvo::UI
