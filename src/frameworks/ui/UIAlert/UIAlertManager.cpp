#include "frameworks/ui/UIAlert/UIAlertManager.h"

#include "frameworks/core/Utils/QDUtils/Objects.h"

namespace Orvo::UI {

using namespace engine;

namespace {
constexpr float ShowDelaySeconds = 0.5f;
constexpr float StartY = 20;
}  // namespace

DESCRIBE(UIAlertManager) {
  FIELDS(alertContainer, alertTemplate, alertTimeShow);
}

void UIAlertManager::OnEnable() {
  _showingAlert = false;
}

void UIAlertManager::ShowAlertMessage(const std::string& message, AlertType type) {
  ShowAlertMessage(type, {message});
}

void UIAlertManager::ShowAlertMessage(AlertType type, std::vector<AlertPart> data) {
  _pendingAlerts.push_back({std::move(data), type});
  if (!_showingAlert) StartRoutine(DOShowAlert());
}

Routine UIAlertManager::DOShowAlert() {
  _showingAlert = true;
  while (!_pendingAlerts.empty()) {
    AlertData alert = std::move(_pendingAlerts.front());
    _pendingAlerts.pop_front();
    UIAlertItem* item = GetItemFromPool();
    if (!item) break;
    item->Show(alertTimeShow, StartY, alert.type, alert.data);
    co_await Seconds(ShowDelaySeconds);
  }
  _showingAlert = false;
}

UIAlertItem* UIAlertManager::GetItemFromPool() {
  UIAlertItem* item = nullptr;
  while (!item && !_alertItemPool.empty()) {
    item = _alertItemPool.front();
    _alertItemPool.pop_front();
  }
  if (!item) item = QDUtils::InstantiateObject(alertTemplate.Get(), alertContainer);
  if (!item) return nullptr;
  item->Manager = this;
  item->Owner()->SetActive(true);
  return item;
}

void UIAlertManager::EnqueueAlertItem(UIAlertItem* item) {
  item->Owner()->SetActive(false);
  _alertItemPool.emplace_back(item);
}

}  // namespace Orvo::UI
