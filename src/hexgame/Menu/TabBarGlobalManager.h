#pragma once

#include <vector>

#include "engine/time/Task.h"
#include "engine/ui/Label.h"
#include "frameworks/core/Utils/Singleton.h"
#include "frameworks/ui/UIButton/UIQDTab.h"
#include "frameworks/ui/UIPopup/UIPopup.h"
#include "hexgame/PlayerData/PlayerDataManager.h"
#include "hexgame/UI/CommonControls.h"
#include "hexgame/UI/Popups.h"

// The menu's bar of tabs, and what all its screens have.

namespace Tarnholm {

class TabBarGlobalManager;

// Base of the tabs' screens from which the back key leads to the map.
class TabScreen : public Orvo::UI::UIPopup {
  COMPONENT(TabScreen)
public:
  bool OnBackClick() override;
};

// A balance at the top of the menu.
class UITholmCurrencyBar : public engine::Component {
  COMPONENT(UITholmCurrencyBar)
public:
  void OnClick();  // tells what it is good for

protected:
  void OnEnable() override;
  void OnDisable() override;

private:
  void Show(double oldValue, double newValue);

  CurrencyName _currency = CurrencyName::Coin;
  engine::Ref<engine::Label> _txtValue;
};

enum class TabBarState { Adventure, Troop, SkillTree, Shop };

// One tab of the menu, and the screen that it shows.
class TabBarItem : public engine::Component {
  COMPONENT(TabBarItem)
public:
  TabBarState State() const { return _tabState; }
  void OnBtnClick();
  void Active();
  engine::Task<> InActive();

private:
  engine::Task<> ShowScreen();
  Orvo::UI::UIPopup* FindScreen() const;

  TabBarState _tabState = TabBarState::Adventure;
  engine::Ref<TabBarGlobalManager> _uiManager;
  engine::Ref<Orvo::UI::UIQDTab> _uiTab;
  PopupName _popupName = PopupName::None;
};

class TabBarGlobalManager : public engine::Component {
  COMPONENT(TabBarGlobalManager)
public:
  void OnTabChange(TabBarState state);
  TabBarItem* GetTab(TabBarState state) const;
  bool IsCurrent(const TabBarItem* tab) const { return _curTab == tab; }

private:
  std::vector<engine::Ref<TabBarItem>> _lstTabs;
  engine::Ref<TabBarItem> _curTab;
};

// The frame around the menu's screens.
class UITholmGlobal : public Orvo::ManualSingletonMono<UITholmGlobal> {
  COMPONENT(UITholmGlobal)
public:
  engine::Ref<engine::SceneObject> ObjCurrencyContainer;  // hidden until the player's data is there

  TabBarGlobalManager* MainMenu() const { return _uiMainMenu; }

protected:
  void OnInstanceWake() override;

private:
  engine::Ref<TabBarGlobalManager> _uiMainMenu;
};

}  // namespace Tarnholm
