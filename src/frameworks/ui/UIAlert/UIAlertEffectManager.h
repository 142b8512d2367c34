#pragma once

#include <deque>
#include <string>
#include <vector>

#include "engine/graphics/Sprite.h"
#include "frameworks/ui/UIAlert/AlertItemPool.h"
#include "frameworks/ui/UIAlert/AlertType.h"
#include "frameworks/ui/UIAlert/UIAlertItemWithEffect.h"

namespace Orvo::UI {

// Shows one alert at a time: it rises while it fades in, stays, fades out. A new one takes the place of the
// old, but within 1.5 s of the last one it is dropped. Counts game time.
class UIAlertEffectManager : public engine::Component {
  COMPONENT(UIAlertEffectManager)
public:
  void ShowAlertMessage(const std::string& message, AlertType type,
                        const engine::Sprite* customIcon = nullptr);
  // Never dropped: shown half a second after those that wait, whatever is on the screen.
  void ShowAlertMessage(AlertType type, const engine::Sprite* customIcon, std::vector<std::string> data);

  bool CanShowAlert() const {
    return _canShowAlert && IsActiveAndEnabled();
  }  // else the first kind is dropped

  float DisplayTime() const { return displayTime; }
  float FadeOutTime() const { return fadeOutTime; }

  // For the alerts themselves: one has risen, one is done.
  void DisplayAlert(UIAlertItemWithEffect* alert);
  void EnqueueAlertItem(UIAlertItemWithEffect* item);

protected:
  void OnEnable() override;

private:
  struct AlertData {
    std::vector<std::string> data;
    AlertType type;
    const engine::Sprite* customIcon;
  };
  engine::Routine DOShowAlert();

  engine::Ref<engine::SceneObject> alertContainer;
  engine::Ref<UIAlertItemWithEffect> alertTemplate;
  float _appearYPos = 320;
  float fadeInTime = 2, displayTime = 3, fadeOutTime = 2;

  engine::RoutineHandle _showRoutine;
  AlertItemPool<UIAlertItemWithEffect> _alertItemPool;
  std::deque<AlertData> _pendingAlerts;
  engine::Ref<UIAlertItemWithEffect> _currentAlertShowing;  // none once it is back in the pool
  bool _canShowAlert = true;
};

}  // namespace Orvo::UI
