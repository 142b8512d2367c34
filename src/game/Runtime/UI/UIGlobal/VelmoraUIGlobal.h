#pragma once

#include <string>
#include <vector>

#include "engine/ui/RectTransform.h"
#include "frameworks/core/Utils/Singleton.h"
#include "frameworks/ui/UIButton/UIQDTab.h"
#include "frameworks/ui/UIPopup/UIPopup.h"
#include "game/Runtime/PlayerData/VelmoraPlayerPet.h"
#include "game/Runtime/UI/Effects/UIFlyEffect.h"
#include "game/Runtime/UI/Popups.h"
#include "game/Runtime/UI/UIGlobal/VelmoraFeatureLocking.h"

// The frame around the game's screens, and the bar at its lower edge that opens them.

namespace Quillora {

class VelmoraPlayerDataManager;
class VelmoraTabBarGlobalManager;

// Base of a tab's screen that has a cross: closing it leads back to the battle.
class TabScreen : public Orvo::UI::UIPopup {
  COMPONENT(TabScreen)
public:
  void OnCloseClick() override;
  bool OnBackClick() override;
};

enum class TabBarState { None, MainGameplay, Dungeons, Pet };

// One tab of the bar at the lower edge, and the screen that it opens.
class VelmoraTabBarItem : public engine::Component {
  COMPONENT(VelmoraTabBarItem)
public:
  TabBarState State() const { return _tabState; }
  void OnBtnClick();
  bool IsScreenShown() const;
  void Active();    // marks the tab and shows its screen
  void InActive();  // hides the screen, also one that is only just coming
  // The name of the tab's screen; empty for none.
  std::string ResolvePopupName() const;
  void SetNotificationVisible(bool visible);  // the red dot

protected:
  void OnWake() override;

private:
  bool TryShowLockedFeatureAlert() const;
  Orvo::UI::UIPopup* FindScreen() const;  // none if it was never asked for

  TabBarState _tabState = TabBarState::None;
  engine::Ref<VelmoraTabBarGlobalManager> _uiManager;
  engine::Ref<Orvo::UI::UIQDTab> _uiTab;
  PopupName _popupName = PopupName::None;
  std::string _customPopupName;                       // where _popupName is None
  engine::Ref<engine::SceneObject> _objNotification;  // none: the child "BG/Noti" or "Noti"
};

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
  void RefreshPetNotices();
  void ShowNotice(NoticeKey key, bool isOn);

  std::vector<engine::Ref<VelmoraTabBarItem>> _lstTabs;
  float _dungeonNotificationRefreshInterval = 1;  // seconds

  engine::Ref<VelmoraTabBarItem> _currentTab;
  engine::Ref<VelmoraPlayerDataManager> _boundPlayerData;  // whose pets it watches
  double _nextDungeonNotificationRefreshAt = 0;
};

// The frame around the game's screens: what the player has at the top, the tabs at the bottom. It lies over
// the screens of the tabs and below all that opens on top of them.
class VelmoraUIGlobal : public Orvo::ManualSingletonMono<VelmoraUIGlobal> {
  COMPONENT(VelmoraUIGlobal)
public:
  engine::Ref<UI::UICurrencyBurstFlyEffect> CurrencyBurstFlyEffect;
  engine::Ref<engine::SceneObject> ObjCurrencyContainer;               // hidden until the game has started
  engine::Ref<engine::RectTransform> ObjCurrencyGold, ObjCurrencyGem;  // where gold and gems fly to

  VelmoraTabBarGlobalManager* MainMenu() const { return _uiMainMenu; }

  void Say(std::string text);          // the wizard does, when it is his turn
  void SayOfBattle(std::string text);  // only until the next one begins
  static bool IsBattleInSight();       // neither a window nor the cover over it

protected:
  void OnInstanceWake() override;

private:
  engine::Ref<VelmoraTabBarGlobalManager> _uiMainMenu;
};

}  // namespace Quillora
