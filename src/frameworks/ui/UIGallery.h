#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "frameworks/ui/LoadingCover.h"
#include "frameworks/ui/Tutorial/TutorialManager.h"
#include "frameworks/ui/UIAlert.h"
#include "frameworks/ui/UIHelpers.h"
#include "frameworks/ui/UIPopup/UIPopup.h"
#include "frameworks/ui/UIPopup/UIView.h"
#include "frameworks/ui/offered/Effects.h"
#include "frameworks/ui/offered/Items.h"
#include "frameworks/ui/offered/Texts.h"
#include "frameworks/ui/offered/Tutorial.h"

// The pages of the interface's gallery, and small examples.

namespace Orvo::UI {

// A step that the skip button ends.
class UIGalleryStep : public Sorvani::Tutorial::TutorialStep {
  COMPONENT(UIGalleryStep)
public:
  void Skip() override { Next(); }
};

// Plays those of the gallery's effects that don't run by themselves.
class UIGalleryEffects : public engine::Component {
  COMPONENT(UIGalleryEffects)
public:
  void TypeText();
  void Slide();

protected:
  void OnEnable() override { TypeText(); }

private:
  engine::Ref<Sorvani::Utils::TweenDoText> _typed;
  engine::Ref<Sorvani::UI::UITweenAnchor> _panel;
  bool _isOut = true;
};

// The gallery's page of lists, items and flying rewards.
class UIGalleryParts : public engine::Component {
  COMPONENT(UIGalleryParts)
public:
  void ShowView(std::string name) { _views->ShowView(name); }
  void MoreRows() { SetRows(_rowCount + 1); }
  void FewerRows() { SetRows(_rowCount - 1); }
  void JumpAll() { _items->PlayJumpEffect(); }
  // "Jump", "Many", "Up", "Grow" or "Spend".
  void Reward(std::string kind);

protected:
  void OnWake() override;
  void OnStart() override;

private:
  void SetRows(int count);
  void Earn(int amount);

  engine::Ref<UIViewManager> _views;
  engine::Ref<Sorvani::Utils::ListItemGenerator> _rows;
  engine::Ref<Sorvani::UI::UIItemList> _items;
  engine::Ref<Sorvani::UI::UITimeRemainCountdown> _countdown;
  engine::Ref<engine::Label> _gold;
  engine::Ref<engine::RectTransform> _rewardPlace;

  int _rowCount = 3, _goldAmount = 1240;
};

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
