/*
 * Switches the menu between its tabs and keeps the balances at its top up to date. A click on a
 * tab goes through the manager, which sends the old tab away, makes the new one current and then
 * lets it show its screen. Both tasks can run on into later frames, so they ask the manager again
 * which tab is current before they act. The back key ends in the same call as a click, with the
 * adventure as its tab.
 */
#include "hexgame/Menu/TabBarGlobalManager.h"

#include <algorithm>

#include "engine/time/Wait.h"
#include "frameworks/core/Utils/Format.h"
#include "frameworks/ui/Tutorial/TutorialManager.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "frameworks/ui/UIPopup/UIPopupManager.h"
#include "hexgame/Menu/UIMapSaga.h"
#include "hexgame/UI/Popups.h"
#include "hexgame/UI/UIRewardPopup.h"

namespace Tarnholm {

using namespace engine;
using Orvo::UI::UIManager;
using Orvo::UI::UIPopup;

DESCRIBE(TabScreen) {
  BASE(UIPopup);
}
DESCRIBE(UITholmCurrencyBar) {
  FIELDS(_currency, _txtValue);
  METHODS(OnClick);
}
DESCRIBE(TabBarItem) {
  FIELDS(_tabState, _uiManager, _uiTab, _popupName);
  METHODS(OnBtnClick);
}
DESCRIBE(TabBarGlobalManager) {
  FIELDS(_lstTabs);
}
DESCRIBE(UITholmGlobal) {
  FIELDS(_uiMainMenu, ObjCurrencyContainer);
}

bool TabScreen::OnBackClick() {
  const auto* lessons = Sorvani::Tutorial::TutorialManager::Instance();
  UITholmGlobal* frame = UITholmGlobal::Instance();
  if (!frame || (lessons && lessons->CurrentStep())) return UIPopup::OnBackClick();
  frame->MainMenu()->OnTabChange(TabBarState::Adventure);
  return true;
}

// OnChangeValue tells only of later changes, so the present value is shown here at once. The 0
// stands for an old value that Show ignores.
void UITholmCurrencyBar::OnEnable() {
  PlayerDataManager* player = PlayerDataManager::Instance();
  TholmCurrency* currency = player ? player->GetCurrency(_currency) : nullptr;
  if (!currency) return;
  currency->OnChangeValue.Add(this, &UITholmCurrencyBar::Show);
  Show(0, currency->Value());
}

// Looks the currency up again instead of keeping a pointer, and copes with the player's data being
// gone by now.
void UITholmCurrencyBar::OnDisable() {
  PlayerDataManager* player = PlayerDataManager::Instance();
  TholmCurrency* currency = player ? player->GetCurrency(_currency) : nullptr;
  if (currency) currency->OnChangeValue.Remove(this, &UITholmCurrencyBar::Show);
}

void UITholmCurrencyBar::Show(double, double newValue) {
  if (_txtValue) _txtValue->SetText(Orvo::Format("{0:N0}", newValue));
}

void UITholmCurrencyBar::OnClick() {
  const TholmCurrency* currency = PlayerDataManager::Instance()->GetCurrency(_currency);
  const auto held = TholmUtils::CreateItemInfo(engine::EnumName(_currency), currency ? currency->Value() : 0);
  if (held) ShowPopup(PopupName::ItemInfo, UITholmItemInfoPopup::Param{*held});
}

void TabBarItem::OnBtnClick() {
  if (_uiManager) _uiManager->OnTabChange(_tabState);
}

void TabBarItem::Active() {
  if (_popupName == PopupName::None) return;
  if (_uiTab) _uiTab->OnBaseClick();
  ShowScreen();
}

// A screen that is still on its way out comes again afterwards, unless the player has left once more.
Task<> TabBarItem::ShowScreen() {
  const Ref<UIPopup> screen = FindScreen();
  while (screen && screen->Controller()->IsHidding()) co_await NextFrame();
  if (!_uiManager || _uiManager->IsCurrent(this)) ShowPopup(_popupName);
}

// The next one appears in the frame after it was asked for. This one stays until then, or the bare map would
// flash up in between.
Task<> TabBarItem::InActive() {
  co_await NextFrame();
  if (_uiManager && _uiManager->IsCurrent(this)) co_return;  // he is back already
  if (UIPopup* screen = FindScreen()) screen->HideNow();
}

UIPopup* TabBarItem::FindScreen() const {
  return UIManager::Instance()->GetPopup(EnumName(_popupName));
}

// _curTab has to change before Active, because ShowScreen shows nothing for a tab that isn't
// current. If the current tab is clicked again, InActive finds it current one frame later and
// leaves its screen alone. A state without a tab leaves none current, and the old screen still
// goes.
void TabBarGlobalManager::OnTabChange(TabBarState state) {
  if (_curTab) _curTab->InActive();
  _curTab = GetTab(state);
  if (_curTab) _curTab->Active();
  if (state == TabBarState::Adventure) UIMapSaga::ComeBack();
}

TabBarItem* TabBarGlobalManager::GetTab(TabBarState state) const {
  // Empty slots are passed over, and the first tab with the state wins.
  auto found = std::find_if(_lstTabs.begin(), _lstTabs.end(),
                            [state](const auto& tab) { return tab && tab->State() == state; });
  return found == _lstTabs.end() ? nullptr : found->Get();
}

void UITholmGlobal::OnInstanceWake() {
  if (ObjCurrencyContainer) ObjCurrencyContainer->SetActive(false);
}

}  // namespace Tarnholm
