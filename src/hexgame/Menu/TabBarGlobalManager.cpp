#include "hexgame/Menu/TabBarGlobalManager.h"

#include <algorithm>

#include "engine/time/Wait.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "frameworks/ui/UIPopup/UIPopupController.h"

namespace Tarnholm {

using namespace engine;
using Orvo::UI::UIManager;
using Orvo::UI::UIPopup;

DESCRIBE_ENUM(TabBarState, Adventure, Troop, SkillTree, Shop)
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

void TabBarItem::InActive() {
  UIPopup* screen = FindScreen();
  if (!screen) return;
  screen->IsComing() ? screen->HideNow() : screen->Controller()->Hide(false);
}

UIPopup* TabBarItem::FindScreen() const {
  return UIManager::Instance()->GetPopup(EnumName(_popupName));
}

void TabBarGlobalManager::OnTabChange(TabBarState state) {
  if (_curTab) _curTab->InActive();
  _curTab = GetTab(state);
  if (_curTab) _curTab->Active();
}

TabBarItem* TabBarGlobalManager::GetTab(TabBarState state) const {
  auto found = std::find_if(_lstTabs.begin(), _lstTabs.end(),
                            [state](const auto& tab) { return tab && tab->State() == state; });
  return found == _lstTabs.end() ? nullptr : found->Get();
}

void UITholmGlobal::OnInstanceWake() {
  if (ObjCurrencyContainer) ObjCurrencyContainer->SetActive(false);
}

}  // namespace Tarnholm
