#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "frameworks/ui/OverlayLoading/SorvaniOverlayLoading.h"
#include "frameworks/ui/UILoadingOverlay/UITimeRemainCountdown.h"
#include "frameworks/ui/UIPopup/UIPopup.h"
#include "frameworks/ui/Utils/ListItemGenerator.h"

namespace Orvo::UI {

// What the buttons of the interface's gallery do, so that each part can be seen in all its states.
class UIGallery : public engine::Component {
  COMPONENT(UIGallery)
public:
  void ShowPopup(std::string name);
  void Ask(std::string buttons);  // a message box with "Yes_No" or the like
  void ShowNormalAlert();
  void ShowErrorAlert();
  void ShowPower();
  void ShowTooltip();  // on the next side each time
  void ShowTooltipMessage();
  void ShowTutorial();
  void ShowLoading();
  void ShowBusy();
  void ShowTransition();
  void ToggleNotice();
  void ToggleLock();
  void CollectGold();
  void MoreRows() { SetRows(_rowCount + 1); }
  void FewerRows() { SetRows(_rowCount - 1); }

protected:
  void OnWake() override;
  void OnStart() override;
  void OnUpdate() override;

private:
  void SetRows(int count);
  engine::Routine Load();
  engine::Routine BeBusy();

  engine::Ref<engine::RectTransform> _tooltipTarget, _coin;
  engine::Ref<Sorvani::Utils::SorvaniOverlayLoading> _loading;
  engine::Ref<Sorvani::Utils::ListItemGenerator> _rows;
  engine::Ref<Sorvani::UI::UITimeRemainCountdown> _countdown;
  engine::Ref<engine::Slider> _bar;
  engine::Ref<engine::Label> _barText, _gold;
  std::vector<engine::Ref<engine::Button>> _lockable;

  int _tooltipSide = 0, _rowCount = 3, _goldAmount = 1240;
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
