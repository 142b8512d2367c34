#include "frameworks/ui/UIPopup/UIPopupManager.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/Log.h"

namespace Orvo::UI {

using namespace engine;

namespace {
constexpr float DestroyDelaySeconds = 0.01f;
}

DESCRIBE(UIPopupManager) {
  FIELDS(database, popupsContainer);
}

// Showing and hiding ---------------------------------------------------------------------------------------

void UIPopupManager::ShowPopup(const std::string& popupName, std::any ps) {
  UIPopupController* controller = GetPopupFromCacheOrCreate(popupName, ps);
  if (controller->IsHidding()) {
    StartRoutine(WaitToShow(controller, popupName, std::move(ps)));
    return;
  }
  controller->Show(std::move(ps));
  OnShowPopup(popupName);
}

Routine UIPopupManager::WaitToShow(Ref<UIPopupController> controller, std::string popupName, std::any ps) {
  while (controller && controller->IsHidding()) co_await NextFrame();
  ShowPopup(popupName, std::move(ps));  // it may have destroyed itself
}

void UIPopupManager::HidePopup(const std::string& name, bool instantHide) {
  Log::Info("HidePopup " + name, this);
  UIPopupController* controller = GetPopupController(name);
  if (!controller) return;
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
  std::vector<Entry> popups = _popups;
  for (const Entry& popup : popups) {
    if (!popup.Controller) continue;
    OnHidePopup(popup.Name);
    popup.Controller->DestroyOnLoadScene ? popup.Controller->DoDestroy() : popup.Controller->Hide(true);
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
  auto entry = std::find_if(_popups.begin(), _popups.end(), [&](Entry& e) { return e.Name == popupName; });
  if (entry == _popups.end()) {
    _popups.push_back({popupName, controller});
  } else {
    entry->Controller = controller;
  }
  if (UIPopup* popup = controller->Popup()) popup->Initialize(std::move(ps));
  return controller;
}

UIPopupController* UIPopupManager::CreateDefaultPopup(const std::string& name) {
  const SceneObject* original = database.Find(name);
  if (!original) {
    Log::Error("Not found popup in database: " + name, this);
    throw std::runtime_error(name + " Not found popup in database!");
  }
  if (!original->GetComponent<UIPopupController>()) {
    Log::Error("Cannot instance " + name, this);
    throw std::runtime_error(name + " doesn't have component UIPopupController!");
  }
  SceneObject* object = Clone(original, popupsContainer);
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
  RemoveNullsFromVisiblePopups();
  std::erase_if(_visiblePopups, [](const Ref<UIPopup>& popup) {
    return popup->VisibilityState() == VisibilityState::Hidden;
  });
}

// Order ----------------------------------------------------------------------------------------------------

namespace {
bool IsAlwaysOnTop(const SceneObject* object) {
  auto* popup = object->GetComponent<UIPopup>();
  return popup && popup->Controller()->AlwaysOnTop;
}
}  // namespace

int UIPopupManager::GetLowestAlwaysOnTopPopupOrder() const {
  int order = 0;
  for (const SceneObject* child : popupsContainer->Children()) {
    if (child->IsActive() && IsAlwaysOnTop(child)) order = std::max(order, child->SiblingIndex());
  }
  return order;
}

int UIPopupManager::GetHighestAlwaysOnTopPopupOrder() const {
  int order = GetLowestAlwaysOnTopPopupOrder();
  for (const SceneObject* child : popupsContainer->Children()) {
    if (child->IsActive() && IsAlwaysOnTop(child)) order = std::min(order, child->SiblingIndex());
  }
  return order;
}

int UIPopupManager::GetActiveTopPopupOrder() const {
  int order = 0;
  for (const SceneObject* child : popupsContainer->Children()) {
    if (child->IsActive() && !IsAlwaysOnTop(child)) order = std::max(order, child->SiblingIndex());
  }
  return order;
}

void UIPopupManager::Arrange(UIPopup* popup) {
  SceneObject* object = popup->Owner();
  if (!popupsContainer || object->Parent() != popupsContainer) return;
  if (popup->Controller()->AlwaysOnTop) {
    object->SetSiblingIndex(popupsContainer->ChildCount());
  } else if (GetHighestAlwaysOnTopPopupOrder() >= 1) {
    object->SetSiblingIndex(GetLowestAlwaysOnTopPopupOrder() - 1);
  } else {
    object->SetSiblingIndex(GetActiveTopPopupOrder() + 1);
  }
}

}  // namespace Orvo::UI
