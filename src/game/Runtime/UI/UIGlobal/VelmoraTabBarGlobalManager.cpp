#include "game/Runtime/UI/UIGlobal/VelmoraTabBarGlobalManager.h"

#include <algorithm>

#include "frameworks/ui/UIPopup/UIManager.h"

namespace Quillora {

DESCRIBE(VelmoraTabBarGlobalManager) {
  FIELDS(_lstTabs);
}

void VelmoraTabBarGlobalManager::OnTabChange(TabBarState state) {
  Orvo::UI::UIManager::HideAllPopups(true);
  _currentTab = GetTab(state);
  if (_currentTab) _currentTab->Active();
}

VelmoraTabBarItem* VelmoraTabBarGlobalManager::GetTab(TabBarState state) const {
  auto found = std::find_if(_lstTabs.begin(), _lstTabs.end(),
                            [state](const auto& tab) { return tab && tab->State() == state; });
  return found != _lstTabs.end() ? found->Get() : nullptr;
}

bool VelmoraTabBarGlobalManager::OpensScreen(const std::string& popupName) const {
  return std::any_of(_lstTabs.begin(), _lstTabs.end(),
                     [&](const auto& tab) { return tab && tab->ResolvePopupName() == popupName; });
}

}  // namespace Quillora
