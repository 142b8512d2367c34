/*
 * Takes alerts from a queue and shows them with pooled items. DOShowAlert starts the fade-in, the
 * item calls DisplayAlert once it has risen, and EnqueueAlertItem takes it back when it has faded
 * out. The ShowAlertMessage for a single text replaces the shown alert and then refuses others for
 * 1.5 s; the one for a list only joins the queue.
 */
#include "frameworks/ui/UIAlert/UIAlertEffectManager.h"

namespace Orvo::UI {

using namespace engine;

namespace {
constexpr float ShowDelaySeconds = 0.5f;
constexpr float AcceptSeconds = 1.5f;
}  // namespace

DESCRIBE(UIAlertEffectManager) {
  FIELDS(alertContainer, alertTemplate, _appearYPos, fadeInTime, displayTime, fadeOutTime);
}

void UIAlertEffectManager::ShowAlertMessage(const std::string& message, AlertType type,
                                            const Sprite* customIcon) {
  if (!_canShowAlert || !IsActiveAndEnabled()) return;
  _canShowAlert = false;
  if (_currentAlertShowing) {
    _showRoutine.Stop();
    // Clears _currentAlertShowing by way of EnqueueAlertItem.
    _currentAlertShowing->OnDoneAlert();
  }
  // Counted from the moment the alert is accepted, however long it stays on the screen.
  CallLater(AcceptSeconds, [this] { _canShowAlert = true; });
  ShowAlertMessage(type, customIcon, {message});
}

void UIAlertEffectManager::ShowAlertMessage(AlertType type, const Sprite* customIcon,
                                            std::vector<std::string> data) {
  _pendingAlerts.push_back({std::move(data), type, customIcon});
  _showRoutine = StartRoutine(DOShowAlert());
}

Routine UIAlertEffectManager::DOShowAlert() {
  while (!_pendingAlerts.empty()) {
    AlertData alert = std::move(_pendingAlerts.front());
    _pendingAlerts.pop_front();
    _currentAlertShowing = _alertItemPool.Get(this, alertTemplate.Get(), alertContainer.Get());
    if (!_currentAlertShowing) co_return;
    _currentAlertShowing->ShowFadeIn(fadeInTime, _appearYPos, alert.type, alert.customIcon, alert.data);
    co_await Seconds(ShowDelaySeconds);
  }
}

// Others that still wait stay so until the next alert is asked for.
void UIAlertEffectManager::DisplayAlert(UIAlertItemWithEffect* alert) {
  _showRoutine.Stop();
  alert->StartRoutine(alert->Display(displayTime, fadeOutTime));
}

void UIAlertEffectManager::EnqueueAlertItem(UIAlertItemWithEffect* item) {
  // With several alerts under way, an older one that finishes must not clear the newer one's slot.
  if (_currentAlertShowing == item) _currentAlertShowing = nullptr;
  _alertItemPool.Put(item);
}

void UIAlertEffectManager::OnEnable() {
  _canShowAlert = true;
  if (_currentAlertShowing) _currentAlertShowing->OnDoneAlert();
}

}  // namespace Orvo::UI
