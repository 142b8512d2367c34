#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "frameworks/ui/OverlayLoading/SorvaniOverlayLoading.h"
#include "frameworks/ui/Tutorial/StepEffectSetting/TutorialDialogueSetting.h"
#include "frameworks/ui/UIAlert/UIAlertManager.h"
#include "frameworks/ui/UIPopup/UIPopup.h"

namespace Orvo::UI {

// What the buttons of the interface's gallery do, so that each part can be seen in all its states.
class UIGallery : public engine::Component {
  COMPONENT(UIGallery)
public:
  void Ask(std::string buttons);  // a message box with "Yes_No" or the like
  void ShowNormalAlert();
  void ShowErrorAlert();
  void ShowPower();
  void ShowPlainAlert();
  void ShowTooltip();  // on the next side each time
  void ShowTooltipMessage();
  void ShowLoading();
  void ShowBusy();
  void ShowTransition();
  void Teach(std::string firstStep);
  void Talk();
  void ToggleNotice();
  void ToggleLock();

private:
  engine::Routine Load();
  engine::Routine BeBusy();

  engine::Ref<engine::RectTransform> _tooltipTarget;
  engine::Ref<Sorvani::Utils::SorvaniOverlayLoading> _loading;
  engine::Ref<UIAlertManager> _plainAlerts;
  engine::Ref<Sorvani::Tutorial::TutorialDialogueSetting> _talk;
  std::vector<engine::Ref<engine::Button>> _lockable;

  int _tooltipSide = 0;
  bool _hasNotice = false, _isLocked = false;
};

// An ordinary popup, opened from another one and from the gallery.
class UIGalleryPopup : public UIPopup {
  COMPONENT(UIGalleryPopup)
public:
  void OnBtnAsk();

protected:
  void OnShowing() override;

private:
  engine::Ref<engine::Label> _text;
  int _visits = 0;
};

}  // namespace Orvo::UI
