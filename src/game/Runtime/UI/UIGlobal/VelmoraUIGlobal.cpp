/*
 * Runs the frame around the battle: the tab bar with its screens and notices, the currency
 * display, and the lines spoken to the player. A tap goes from the tab item through the lock check
 * to the bar's manager, which hides the other screens and activates the chosen tab. Closing a
 * tab's screen takes the same road back to the main tab. OnUpdate renews the dungeon and pet
 * notices on one shared timer, and speech goes out through UIManager::Tell.
 */
#include "game/Runtime/UI/UIGlobal/VelmoraUIGlobal.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/time/Time.h"
#include "engine/time/Wait.h"
#include "frameworks/ui/UINotice.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "game/Runtime/Battle/VelmoraBattleManager.h"
#include "game/Runtime/Dungeon/VelmoraDungeonRuntimeService.h"
#include "game/Runtime/PlayerData/VelmoraPlayerDataManager.h"
#include "game/Runtime/Systems/Advice.h"
#include "game/Runtime/Systems/VelmoraPrototypeGame.h"
#include "game/Runtime/UI/Gameplay/VelmoraGameplayPopup.h"
#include "game/Runtime/UI/Popups.h"

namespace Quillora {

using namespace engine;
using Orvo::UI::UIManager;

DESCRIBE(TabScreen) {
  BASE(UIPopup);
}
DESCRIBE(VelmoraTabBarItem) {
  FIELDS(_tabState, _uiManager, _uiTab, _popupName, _customPopupName, _objNotification);
  METHODS(OnBtnClick);
}
DESCRIBE(VelmoraTabBarGlobalManager) {
  FIELDS(_lstTabs, _dungeonNotificationRefreshInterval);
}
DESCRIBE(VelmoraUIGlobal) {
  FIELDS(CurrencyBurstFlyEffect, ObjCurrencyContainer, ObjCurrencyGold, ObjCurrencyGem, _uiMainMenu);
}

void TabScreen::OnCloseClick() {
  VelmoraUIGlobal* frame = VelmoraUIGlobal::Instance();
  // Closing means changing to the main tab, so that the bar and its current tab follow. Without a
  // frame or a bar the screen just closes like any popup.
  if (!frame || !frame->MainMenu()) return UIPopup::OnCloseClick();
  frame->MainMenu()->OnTabChange(TabBarState::MainGameplay);
}

bool TabScreen::OnBackClick() {
  // The back key leaves by the same way as the close button, so the bar stays in step.
  OnCloseClick();
  return true;
}

void VelmoraTabBarItem::OnWake() {
  for (const char* path : {"BG/Noti", "Noti"}) {
    // A set object is kept, and "BG/Noti" goes before "Noti".
    if (!_objNotification) _objNotification = Owner()->Find(path);
  }
}

void VelmoraTabBarItem::SetNotificationVisible(bool visible) {
  if (_objNotification) _objNotification->SetActive(visible);
}

std::string VelmoraTabBarItem::ResolvePopupName() const {
  // For the dungeons _popupName is passed over. Elsewhere None leads to the custom name, and one
  // of blanks only is trimmed to an empty string, which means no screen.
  const PopupName name = _tabState == TabBarState::Dungeons ? PopupName::VelmoraDungeonList : _popupName;
  if (name == PopupName::None) return std::string(Trim(_customPopupName));
  return PopupNameExtensions::ToConfigName(name);
}

void VelmoraTabBarItem::OnBtnClick() {
  // A locked tab answers with its alert and the manager never hears of the tap.
  if (TryShowLockedFeatureAlert() || !_uiManager) return;
  _uiManager->OnTabChange(_tabState);
}

bool VelmoraTabBarItem::IsScreenShown() const {
  return UIManager::GetVisiblePopup(ResolvePopupName()) != nullptr;
}

void VelmoraTabBarItem::Active() {
  const std::string name = ResolvePopupName();
  // Leaves before the tab is marked, so one without a screen changes nothing here.
  if (name.empty()) return;
  if (_uiTab) _uiTab->OnBaseClick();
  // One that is on its way keeps what it was told.
  const Orvo::UI::UIPopup* screen = FindScreen();
  if (!screen || !screen->IsComing()) UIManager::ShowPopup(name);
}

void VelmoraTabBarItem::InActive() {
  if (Orvo::UI::UIPopup* screen = FindScreen()) screen->HideNow();
}

Orvo::UI::UIPopup* VelmoraTabBarItem::FindScreen() const {
  const UIManager* manager = UIManager::Instance();
  // Looks among the popups the manager knows, shown or not, which lets InActive stop one that is
  // still coming.
  return manager ? manager->GetPopup(ResolvePopupName()) : nullptr;
}

bool VelmoraTabBarItem::TryShowLockedFeatureAlert() const {
  const bool isPet = _tabState == TabBarState::Pet;
  if (!isPet && _tabState != TabBarState::Dungeons) return false;
  // Asks for the highest progress, not the current one, so a tab once open stays open after a
  // fall.
  if (VelmoraFeatureLockingManager::UnlockFeature(isPet ? VelmoraFeature::Pet : VelmoraFeature::Dungeons)) {
    return false;
  }
  const std::string message = VelmoraFeatureLockingManager::BuildUnlockRequirementMessage(
      isPet ? GameplayFeatureType::Pet : GameplayFeatureType::Dungeons);
  if (UIManager::Instance()) {
    UIManager::ShowAlert(message, Orvo::UI::AlertType::Error);
  } else {
    Log::Warning("[TabBar] " + message, this);
  }
  // The tap counts as answered even if there was no manager to show the alert and it was only
  // logged.
  return true;
}

void VelmoraTabBarGlobalManager::OnTabChange(TabBarState state) {
  // HideScreens and the delayed routine both read this, so it must be set before either runs.
  // After a second tap within the frame, the routine works with the newer tab.
  _currentTab = GetTab(state);
  if (_currentTab && _currentTab->IsScreenShown()) {
    HideScreens();
  } else {
    StartRoutine(HideScreensWithNextFrame());
  }
  // Follows the direct hiding, which takes away all popups; asked for earlier, the screen would go
  // with them.
  if (_currentTab) _currentTab->Active();
  RefreshDungeonNotification();
}

// A screen appears in the frame after it was asked for. The others stay until then, or the bare battle would
// flash up in between.
Routine VelmoraTabBarGlobalManager::HideScreensWithNextFrame() {
  co_await NextFrame();
  HideScreens();
  // After two taps in two frames it was all there already, and went with the others.
  if (_currentTab && !_currentTab->IsScreenShown()) _currentTab->Active();
}

void VelmoraTabBarGlobalManager::HideScreens() {
  for (VelmoraTabBarItem* tab : _lstTabs) {
    // The current tab is spared, as its screen may just be on its way.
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
  // Dungeons and pets share this time. It is moved on in RefreshDungeonNotification, so each tab
  // change also delays the pet notices.
  if (Time::RealNow() < _nextDungeonNotificationRefreshAt) return;
  RefreshDungeonNotification();
  RefreshPetNotices();
}

void VelmoraTabBarGlobalManager::RefreshPetNotices() {
  VelmoraPlayerDataManager* saved = VelmoraPlayerDataManager::Instance();
  if (!saved || !saved->Pet()) return;
  // Binds once to each player data object it meets, and again if another takes its place.
  if (_boundPlayerData != saved) {
    _boundPlayerData = saved;
    saved->Pet()->NoticeChanged.Add(this, &VelmoraTabBarGlobalManager::ShowNotice);
    // Called after the binding, so that a change it reports already reaches ShowNotice.
    saved->Pet()->UpdatePetSlotNotice();
  }
  saved->Pet()->UpdateEggNotice();  // eggs get ready meanwhile
  VelmoraPrototypeGame* game = VelmoraPrototypeGame::Instance();
  // Worked out here at each round instead of waiting for NoticeChanged; without a game the notice
  // is off.
  ShowNotice(NoticeKey::FeedPetNotice, game && Chances(*game).PetToFeed());
}

void VelmoraTabBarGlobalManager::ShowNotice(NoticeKey key, bool isOn) {
  using Sorvani::UI::NoticeStatus;
  // Notices are kept under the name of the key, so whatever shows one must use the same name.
  Sorvani::UI::UINoticeManager<std::string>::Instance().UpdateInfo(
      EnumName(key), isOn ? NoticeStatus::Red : NoticeStatus::None, 0);
}

void VelmoraTabBarGlobalManager::RefreshDungeonNotification() {
  // Set before the tab is looked for, so a bar without a dungeons' tab still waits its interval.
  // The floor of 0.2 seconds holds for an interval of 0 or less.
  _nextDungeonNotificationRefreshAt = Time::RealNow() + std::max(_dungeonNotificationRefreshInterval, 0.2f);
  VelmoraTabBarItem* tab = GetTab(TabBarState::Dungeons);
  VelmoraDungeonRuntimeService* dungeons = VelmoraDungeonRuntimeService::Instance();
  if (!tab) return;
  // Without a dungeon service the dot is turned off rather than left as it was.
  tab->SetNotificationVisible(
      dungeons && std::ranges::any_of(dungeons->GetDungeonModes(),
                                      [&](const auto& mode) { return dungeons->CanEnter(mode); }));
}

void VelmoraUIGlobal::OnInstanceWake() {
  // Stays hidden until VelmoraPrototypeBootstrap::SyncUIGlobalState turns it on.
  if (ObjCurrencyContainer) ObjCurrencyContainer->SetActive(false);
}

bool VelmoraUIGlobal::IsBattleInSight() {
  // The cast gives null both for another popup on top and for none at all. The battle must also be
  // uncovered, with no popup about to come over it.
  const auto* battle = dynamic_cast<UI::VelmoraGameplayPopup*>(UIManager::GetTopVisiblePopup());
  return battle && !battle->IsCovered() && !UIManager::GetComingPopup();
}

void VelmoraUIGlobal::Say(std::string text) {
  UIManager::Tell({.Text = std::move(text), .IsSpeech = true});
}

void VelmoraUIGlobal::SayOfBattle(std::string text) {
  const VelmoraPrototypeGame* game = VelmoraPrototypeGame::Instance();
  const VelmoraBattleManager* battle = game ? game->BattleManager() : nullptr;
  // With no battle to measure against, the line is said without an end to its worth.
  if (!battle) return Say(std::move(text));
  // The progress at the time of the call is copied into the check below. A line about 2-5 is past
  // once that stage is won or the coming one is no longer 2-5, also after a fall to 2-4.
  const BattleProgress told = battle->GetComingProgress();
  auto isPast = [battle, told] {
    const BattleProgress now = battle->GetComingProgress();
    return battle->IsStageWon() || now.Chapter != told.Chapter || now.Stage != told.Stage;
  };
  UIManager::Tell({.Text = std::move(text), .IsSpeech = true, .IsPast = {battle, isPast}});
}

}  // namespace Quillora
