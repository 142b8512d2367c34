/*
 * Turns a popup name into a popup on the screen. ShowPopup looks for the name in _popups; if no
 * controller is there, the template is found in the database, cloned into the container for its
 * kind, entered in the list and initialized, and only then shown. _popups holds what was made,
 * while _visiblePopups is kept apart and changes through its add and remove methods, which Forget
 * uses too. Each update sets the volume of the fight from the popups' states and answers the back
 * key.
 */
#include "frameworks/ui/UIPopup/UIPopupManager.h"

#include <algorithm>
#include <ranges>
#include <stdexcept>

#include "engine/app/Device.h"
#include "engine/base/Log.h"
#include "engine/input/Input.h"
#include "engine/scene/Scenes.h"
#include "frameworks/core/AudioManager.h"
#include "frameworks/ui/UIPopup/UIManager.h"

namespace Orvo::UI {

using namespace engine;

DESCRIBE(UIPopupController) {
  FIELDS(AfterHideBehaviour, AlwaysOnTop, IsScreen, DeactiveObjectWhenHide, ShowOverlay, CloseByClickOutside,
         CloseByBackButton, DestroyOnLoadScene, FadeContent, FightHeard, ShowBehavior, HideBehavior);
}
DESCRIBE(UIPopupLink) {
  FIELDS(name, Template);
}
DESCRIBE(UIPopupDatabase) {
  FIELDS(database);
}
DESCRIBE(UIPopupManager) {
  FIELDS(database, screensContainer, popupsContainer, alwaysOnTopContainer);
}

namespace {

constexpr float DestroyDelaySeconds = 0.01f;

}  // namespace

UIPopup* UIPopupController::Popup() const {
  return GetComponent<UIPopup>();
}

UIPopupManager* UIPopupController::PopupManager() const {
  if (_popupManager) return _popupManager;
  UIManager* manager = UIManager::Instance();
  return manager ? manager->PopupManager() : nullptr;
}

bool UIPopupController::IsHidding() const {
  // One that was deactivated meanwhile would never end: it is shown at once.
  UIPopup* popup = Popup();
  return popup && popup->VisibilityState() == VisibilityState::Hiding && popup->IsActiveAndEnabled();
}

void UIPopupController::Show(std::any param) {
  if (IsHidding()) return Log::Info("Popup is hiding, pls wait", this);
  if (UIPopup* popup = Popup()) popup->Show(std::move(param));
}

void UIPopupController::Hide(bool instantHide) {
  UIPopup* popup = Popup();
  // A popup in any other state ignores this, so one that is still appearing goes on and stays.
  if (popup && popup->VisibilityState() == VisibilityState::Shown) popup->Hide(instantHide);
}

void UIPopupController::DoDestroy() {
  if (!Popup()) return;
  Log::Warning("Destroy " + Name(), this);
  if (UIPopupManager* manager = PopupManager()) manager->Forget(this);
  Destroy(Owner());
}

const SceneObject* UIPopupDatabase::Find(const std::string& name) const {
  for (const UIPopupLink& link : database) {
    if (link.name == name) return Templates::Find(link.Template);
  }
  return Templates::Exists(name) ? Templates::Find(name) : nullptr;
}

// Showing and hiding ---------------------------------------------------------------------------------------

void UIPopupManager::ShowPopup(const std::string& popupName, std::any ps) {
  // ps is copied here: a new popup is initialized with the copy, and Show below still needs the
  // value.
  UIPopupController* controller = GetPopupFromCacheOrCreate(popupName, ps);
  if (controller->IsHidding()) {
    // OnShowPopup isn't called yet. The routine calls ShowPopup again after the hide, and that
    // call reports the show.
    StartRoutine(WaitToShow(controller, popupName, std::move(ps)));
    return;
  }
  controller->Show(std::move(ps));
  OnShowPopup(popupName);
}

// Name and parameter are taken by value, because the routine runs on after the caller has returned
// and its references may be gone.
Routine UIPopupManager::WaitToShow(Ref<UIPopupController> controller, std::string popupName, std::any ps) {
  while (controller && controller->IsHidding()) co_await NextFrame();
  ShowPopup(popupName, std::move(ps));  // it may have destroyed itself
}

void UIPopupManager::HidePopup(const std::string& name, bool instantHide) {
  Log::Info("HidePopup " + name, this);
  UIPopupController* controller = GetPopupController(name);
  if (!controller) return;
  // Does nothing unless the popup is fully shown, but OnHidePopup is called either way, as it
  // reports the request.
  controller->Hide(instantHide);
  OnHidePopup(name);
}

void UIPopupManager::HideAllPopups(bool instantHide) {
  // Those who hear of it may make more popups, or hide all once more.
  std::vector<Entry> popups = _popups;
  for (const Entry& popup : popups) {
    if (!popup.Controller) continue;
    popup.Controller->Hide(instantHide);
    OnHidePopup(popup.Name);
  }
}

void UIPopupManager::DestroyAllPopups() {
  CallLater(DestroyDelaySeconds, [this] { WaitDestroyAllDialog(); });
}

void UIPopupManager::WaitDestroyAllDialog() {
  // A copy, because DoDestroy writes to _popups through Forget, and a listener that shows a new
  // popup may make the vector grow during the loop.
  std::vector<Entry> popups = _popups;
  for (const Entry& popup : popups) {
    if (!popup.Controller) continue;
    // Listeners are called first, while the popup can still be found by its name.
    OnHidePopup(popup.Name);
    if (popup.Controller->DestroyOnLoadScene) {
      popup.Controller->DoDestroy();
    } else {
      popup.Controller->Hide(true);
    }
  }
}

void UIPopupManager::ShowMessageDialog(std::string title, std::string message,
                                       UIMessageBox::MessageBoxType style,
                                       UIMessageBox::OnMessageBoxAction callback) {
  UIMessageBox::MessageBoxParam param;
  param.MessageBoxType = style;
  param.OnMessageBoxActionCallback = std::move(callback);
  param.MessageTitle = std::move(title);
  param.MessageBody = std::move(message);
  ShowPopup("MessageBox", std::move(param));
}

// All that were made ---------------------------------------------------------------------------------------

UIPopupController* UIPopupManager::GetPopupController(std::string_view popupName) const {
  for (const Entry& popup : _popups) {
    if (popup.Name == popupName) return popup.Controller;
  }
  return nullptr;
}

UIPopup* UIPopupManager::GetPopup(std::string_view popupName) const {
  UIPopupController* controller = GetPopupController(popupName);
  return controller ? controller->Popup() : nullptr;
}

UIPopupController* UIPopupManager::GetPopupFromCacheOrCreate(const std::string& popupName, std::any ps) {
  if (UIPopupController* controller = GetPopupController(popupName)) return controller;
  UIPopupController* controller = CreateDefaultPopup(popupName);
  // A forgotten popup still has its entry. Filling that one again keeps each name in the list once
  // and in its first place.
  auto entry = std::find_if(_popups.begin(), _popups.end(), [&](Entry& e) { return e.Name == popupName; });
  if (entry == _popups.end()) {
    _popups.push_back({popupName, controller});
  } else {
    entry->Controller = controller;
  }
  // After the entry is made, so that code run by Initialize finds this popup by name instead of
  // making a second one.
  if (UIPopup* popup = controller->Popup()) popup->Initialize(std::move(ps));
  return controller;
}

UIPopupController* UIPopupManager::CreateDefaultPopup(const std::string& name) {
  const SceneObject* original = database.Find(name);
  if (!original) {
    Log::Error("Not found popup in database: " + name, this);
    throw std::runtime_error(name + " Not found popup in database!");
  }
  // The checks come before Clone, so a request that fails them leaves neither an object nor an
  // entry behind.
  if (!original->GetComponent<UIPopupController>()) {
    Log::Error("Cannot instance " + name, this);
    throw std::runtime_error(name + " doesn't have component UIPopupController!");
  }

  SceneObject* container = ContainerOf(original->GetComponent<UIPopupController>());
  if (!Expect(container->IsActiveInHierarchy()))
    throw std::runtime_error(name + " can't open: its container is switched off");

  SceneObject* object = Clone(original, container);
  // GetVisiblePopup compares object names, so the clone takes the name that was asked for. With a
  // link from Shop to the template ShopLarge it is named Shop.
  object->SetName(name);
  auto* controller = object->GetComponent<UIPopupController>();
  controller->Initialize(this);
  return controller;
}

void UIPopupManager::Forget(const UIPopupController* controller) {
  for (Entry& popup : _popups) {
    if (popup.Controller == controller) popup.Controller = nullptr;
  }
  if (UIPopup* popup = controller->Popup()) RemoveVisiblePopup(popup);
}

// Those that are to be seen --------------------------------------------------------------------------------

UIPopup* UIPopupManager::GetTopVisiblePopup() const {
  return _visiblePopups.empty() ? nullptr : _visiblePopups.back().Get();
}

UIPopup* UIPopupManager::GetVisiblePopup(std::string_view popupName) const {
  for (const Ref<UIPopup>& popup : _visiblePopups) {
    if (popup && popup->Name() == popupName) return popup;
  }
  return nullptr;
}

UIPopup* UIPopupManager::GetComingPopup() const {
  // A popup that is about to appear isn't among the visible ones before its show has ended, so the
  // search goes through those that were made, latest first.
  for (const Entry& popup : std::views::reverse(_popups)) {
    UIPopup* coming = popup.Controller ? popup.Controller->Popup() : nullptr;
    if (coming && coming->IsComing()) return coming;
  }
  return nullptr;
}

void UIPopupManager::AddVisiblePopup(UIPopup* popup) {
  if (std::find(_visiblePopups.begin(), _visiblePopups.end(), popup) != _visiblePopups.end()) return;
  _visiblePopups.emplace_back(popup);
}

void UIPopupManager::RemoveVisiblePopup(UIPopup* popup) {
  std::erase(_visiblePopups, popup);
}

void UIPopupManager::RemoveNullsFromVisiblePopups() {
  std::erase_if(_visiblePopups, [](const Ref<UIPopup>& popup) { return !popup; });
}

void UIPopupManager::RemoveHiddenFromVisiblePopups() {
  // Empty references must go first, because the test below follows each one without checking it.
  RemoveNullsFromVisiblePopups();
  std::erase_if(_visiblePopups, [](const Ref<UIPopup>& popup) {
    return popup->VisibilityState() == VisibilityState::Hidden;
  });
}

// Order ----------------------------------------------------------------------------------------------------

SceneObject* UIPopupManager::ContainerOf(const UIPopupController* controller) const {
  if (controller->AlwaysOnTop) return alwaysOnTopContainer;
  return controller->IsScreen ? screensContainer : popupsContainer;
}

UIPopup* UIPopupManager::GetTopPopup() const {
  // From front to back: a popup in an earlier container beats those in later ones, whatever their
  // child order.
  for (const Ref<SceneObject>& container : {alwaysOnTopContainer, popupsContainer, screensContainer}) {
    for (int i = container->ChildCount() - 1; i >= 0; --i) {
      auto* popup = container->Child(i)->GetComponent<UIPopup>();
      if (!popup || !popup->IsActiveAndEnabled()) continue;
      const VisibilityState state = popup->VisibilityState();
      // One that is hiding is passed over, so a back key pressed meanwhile goes to the popup
      // beneath it.
      if (state == VisibilityState::Showing || state == VisibilityState::Shown) return popup;
    }
  }
  return nullptr;
}

// Windows quiet the fight behind them, full screens silence it.
void UIPopupManager::QuietFight() {
  // Starts at full volume and takes the lowest value among popups showing or shown. With two at
  // 0.4 and 0 the result is 0; with none it stays 1.
  float heard = 1;
  for (const Entry& entry : _popups) {
    const UIPopup* popup = entry.Controller ? entry.Controller->Popup() : nullptr;
    const VisibilityState state = popup ? popup->VisibilityState() : VisibilityState::Hidden;
    if (state == VisibilityState::Showing || state == VisibilityState::Shown)
      heard = std::min(heard, entry.Controller->FightHeard);
  }
  if (AudioManager* audio = AudioManager::Instance()) audio->SetFightVolume(heard);
}

void UIPopupManager::OnUpdate() {
  // Before the return below, so that the volume follows the popups in every update, not just when
  // the key is pressed.
  QuietFight();
  if (!Input::WasKeyPressed("Escape") || Input::WantsText() || !_backGuard.IsMeant()) return;
  _backGuard.ButtonHasChanged(TapTimes::ToSeeWindow);
  UIPopup* popup = GetTopPopup();
  // OnBackClick is called first. A popup that isn't a screen counts as an answer even if it
  // returns false, so the app is left only from a screen that declines or when nothing is open.
  bool isAnswered = popup && (popup->OnBackClick() || !popup->Controller()->IsScreen);
  if (!isAnswered) Device::LeaveToHomeScreen();
}

}  // namespace Orvo::UI
