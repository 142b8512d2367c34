#pragma once

#include <string>

#include "engine/base/Callback.h"
#include "engine/graphics/Bitmap.h"
#include "engine/graphics/Camera.h"
#include "frameworks/ui/UIPopup/UIPopup.h"
#include "frameworks/ui/UIPopup/UIView.h"

// Controls, small effects and samples of them.

namespace Orvo::UI {

// More controls.

// Panels that slide, frames that follow a text, pictures of a camera's view.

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
