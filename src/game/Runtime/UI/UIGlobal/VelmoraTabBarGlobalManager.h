#pragma once

#include <vector>

#include "game/Runtime/Dungeon/VelmoraDungeonRuntimeService.h"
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

  // The dungeons' tab has a red dot while one of them can be entered.
  void RefreshDungeonNotification();

protected:
  void OnUpdate() override;

private:
  engine::Routine HideScreensWithNextFrame();
  void HideScreens();  // and all popups
  bool ShouldShowDungeonNotification();

  std::vector<engine::Ref<VelmoraTabBarItem>> _lstTabs;
  engine::Ref<VelmoraDungeonRuntimeService> _dungeonRuntimeService;  // none: the scene's
  float _dungeonNotificationRefreshInterval = 1;                     // seconds

  engine::Ref<VelmoraTabBarItem> _currentTab;
  double _nextDungeonNotificationRefreshAt = 0;
};

}  // namespace Quillora
