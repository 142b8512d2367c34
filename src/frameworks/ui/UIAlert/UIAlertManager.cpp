/*
 * Queues alerts and lets a single routine, guarded by _showingAlert, show them in order on pooled
 * items, which come back through EnqueueAlertItem.
 */
#include "frameworks/ui/UIAlert/UIAlertManager.h"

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
  // A routine cut off during its wait would leave this set, and no later message could start
  // another.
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
    UIAlertItem* item = _alertItemPool.Get(this, alertTemplate.Get(), alertContainer.Get());
    if (!item) break;
    item->Show(alertTimeShow, StartY, alert.type, alert.data);
    // The wait follows the last alert too: a message that arrives 0.2 seconds after it is queued
    // and shows at 0.5.
    co_await Seconds(ShowDelaySeconds);
  }
  _showingAlert = false;
}

void UIAlertManager::EnqueueAlertItem(UIAlertItem* item) {
  _alertItemPool.Put(item);
}

}  // namespace Orvo::UI
