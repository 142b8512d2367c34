/*
 * Stands for one tab: it turns a tap into a tab change, or into an alert while the feature is
 * locked, and shows or hides the screen that belongs to it. A tap goes to the bar's manager, which
 * then calls Active here and InActive on the other tabs. ResolvePopupName ties these together, as
 * the screen is looked up by its name each time.
 */
#include "game/Runtime/UI/UIGlobal/VelmoraTabBarItem.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "game/Runtime/UI/UIGlobal/VelmoraTabBarGlobalManager.h"

namespace Quillora {

using namespace engine;
using Orvo::UI::UIManager;

DESCRIBE_ENUM(TabBarState, None, MainGameplay, Dungeons, Pet)
DESCRIBE(VelmoraTabBarItem) {
  FIELDS(_tabState, _uiManager, _uiTab, _popupName, _customPopupName, _objNotification);
  METHODS(OnBtnClick);
}

void VelmoraTabBarItem::OnWake() {
  // Tried in this order, and only while no object is set, so one given in the scene wins.
  for (const char* path : {"BG/Noti", "Noti"}) {
    if (!_objNotification) _objNotification = Owner()->Find(path);
  }
}

void VelmoraTabBarItem::SetNotificationVisible(bool visible) {
  if (_objNotification) _objNotification->SetActive(visible);
}

std::string VelmoraTabBarItem::ResolvePopupName() const {
  // The dungeons' tab has a fixed screen, whatever names are set on it.
  if (_tabState == TabBarState::Dungeons) {
    return PopupNameExtensions::ToConfigName(PopupName::VelmoraDungeonList);
  }
  if (_popupName != PopupName::None) return PopupNameExtensions::ToConfigName(_popupName);
  return std::string(Trim(_customPopupName));
}

void VelmoraTabBarItem::OnBtnClick() {
  // The lock is checked first, so a tap on a locked tab leaves the current screen as it is.
  if (TryShowLockedFeatureAlert() || !_uiManager) return;
  _uiManager->OnTabChange(_tabState);
}

bool VelmoraTabBarItem::IsScreenShown() const {
  return UIManager::GetVisiblePopup(ResolvePopupName()) != nullptr;
}

void VelmoraTabBarItem::Active() {
  const std::string name = ResolvePopupName();
  // A tab without a screen is not marked either.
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
  return manager ? manager->GetPopup(ResolvePopupName()) : nullptr;
}

bool VelmoraTabBarItem::TryShowLockedFeatureAlert() const {
  const bool isPet = _tabState == TabBarState::Pet;
  // Only the pets' and the dungeons' tabs can be locked; the others go straight on.
  if (!isPet && _tabState != TabBarState::Dungeons) return false;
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
  // True also when the message only went to the log, so the tap still opens nothing.
  return true;
}

}  // namespace Quillora
