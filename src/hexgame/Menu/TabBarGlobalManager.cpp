#include "hexgame/Menu/TabBarGlobalManager.h"

#include <algorithm>

#include "frameworks/ui/UIPopup/UIManager.h"

namespace Tarnholm {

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
  ShowPopup(_popupName);
}

void TabBarItem::InActive() {
  if (auto* popup = Orvo::UI::UIManager::GetVisiblePopup(engine::EnumName(_popupName))) popup->Hide(false);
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
