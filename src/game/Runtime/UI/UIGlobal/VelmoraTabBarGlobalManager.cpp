/*
 * Switches between the screens of the tab bar and keeps the notices on it fresh. OnTabChange picks
 * the tab, clears away the other screens at once or a frame later, and has the tab show its own. A
 * timer checked in OnUpdate renews the dungeon dot and the egg notice between tab changes.
 */
#include "game/Runtime/UI/UIGlobal/VelmoraTabBarGlobalManager.h"

#include <algorithm>

#include "engine/time/Time.h"
#include "engine/time/Wait.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "game/Runtime/PlayerData/VelmoraPlayerDataManager.h"

namespace Quillora {

DESCRIBE(VelmoraTabBarGlobalManager) {
  FIELDS(_lstTabs, _dungeonRuntimeService, _dungeonNotificationRefreshInterval);
}

void VelmoraTabBarGlobalManager::OnTabChange(TabBarState state) {
  // Set before any hiding, because HideScreens spares the current tab. With no tab for the state
  // it becomes null, and all screens go.
  _currentTab = GetTab(state);
  if (_currentTab && _currentTab->IsScreenShown()) {
    HideScreens();
  } else {
    StartRoutine(HideScreensWithNextFrame());
  }
  // Comes after the direct HideScreens, which clears all popups, so that the tab's screen is asked
  // for again.
  if (_currentTab) _currentTab->Active();
  RefreshDungeonNotification();
}

// A screen appears in the frame after it was asked for. The others stay until then, or the bare battle would
// flash up in between.
engine::Routine VelmoraTabBarGlobalManager::HideScreensWithNextFrame() {
  co_await engine::NextFrame();
  HideScreens();
  // After two taps in two frames it was all there already, and went with the others.
  if (_currentTab && !_currentTab->IsScreenShown()) _currentTab->Active();
}

void VelmoraTabBarGlobalManager::HideScreens() {
  for (VelmoraTabBarItem* tab : _lstTabs) {
    // Reaches screens that are still on their way; the call after the loop clears the popups.
    if (tab && tab != _currentTab) tab->InActive();
  }
  Orvo::UI::UIManager::HideAllPopups(true);
}

VelmoraTabBarItem* VelmoraTabBarGlobalManager::GetTab(TabBarState state) const {
  auto found = std::find_if(_lstTabs.begin(), _lstTabs.end(),
                            [state](const auto& tab) { return tab && tab->State() == state; });
  return found != _lstTabs.end() ? found->Get() : nullptr;
}

void VelmoraTabBarGlobalManager::OnUpdate() {
  // RefreshDungeonNotification sets the next time, so a tab change puts off the egg check too.
  if (engine::Time::RealNow() < _nextDungeonNotificationRefreshAt) return;
  RefreshDungeonNotification();
  VelmoraPlayerDataManager* saved = VelmoraPlayerDataManager::Instance();
  if (saved && saved->Pet()) saved->Pet()->UpdateEggNotice();  // eggs get ready meanwhile
}

void VelmoraTabBarGlobalManager::RefreshDungeonNotification() {
  // Never less than 0.2 seconds apart: an interval of 0 gives about five checks a second instead
  // of one each frame.
  _nextDungeonNotificationRefreshAt =
      engine::Time::RealNow() + std::max(_dungeonNotificationRefreshInterval, 0.2f);
  VelmoraTabBarItem* tab = GetTab(TabBarState::Dungeons);
  if (tab) tab->SetNotificationVisible(ShouldShowDungeonNotification());
}

bool VelmoraTabBarGlobalManager::ShouldShowDungeonNotification() {
  // Looked up again at each check until it is found, so a service that appears later is still
  // picked up.
  if (!_dungeonRuntimeService) _dungeonRuntimeService = VelmoraDungeonRuntimeService::Instance();
  if (!_dungeonRuntimeService) return false;
  const auto& modes = _dungeonRuntimeService->GetDungeonModes();
  // One mode is enough, but it must be both unlocked and have keys. The requirement it fills in is
  // not used here.
  return std::any_of(modes.begin(), modes.end(), [this](const auto& mode) {
    UnlockPoint required;
    return _dungeonRuntimeService->IsModeUnlockedByMainProgress(mode, required) &&
           _dungeonRuntimeService->HasKeysForMode(mode);
  });
}

}  // namespace Quillora
