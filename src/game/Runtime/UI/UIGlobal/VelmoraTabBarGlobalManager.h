#pragma once

#include <vector>

#include "game/Runtime/UI/UIGlobal/VelmoraTabBarItem.h"

namespace Quillora {

// The bar at the lower edge. One of its tabs' screens is shown at a time.
class VelmoraTabBarGlobalManager : public engine::Component {
  COMPONENT(VelmoraTabBarGlobalManager)
public:
  // Hides everything that is open, then shows the tab's screen.
  void OnTabChange(TabBarState state);
  VelmoraTabBarItem* GetTab(TabBarState state) const;
  VelmoraTabBarItem* CurrentTab() const { return _currentTab; }
  bool OpensScreen(const std::string& popupName) const;  // whether it belongs to a tab

private:
  std::vector<engine::Ref<VelmoraTabBarItem>> _lstTabs;

  engine::Ref<VelmoraTabBarItem> _currentTab;
};

}  // namespace Quillora
