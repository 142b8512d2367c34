#pragma once

#include <deque>
#include <string>
#include <variant>
#include <vector>

#include "frameworks/ui/UIAlert/AlertItemPool.h"
#include "frameworks/ui/UIAlert/AlertType.h"
#include "frameworks/ui/UIAlert/UIAlertItem.h"

namespace Orvo::UI {

// Shows alerts made of texts and pictures, a new one every half second; each rises and fades on its own.
// Counts game time.
class UIAlertManager : public engine::Component {
  COMPONENT(UIAlertManager)
public:
  void ShowAlertMessage(const std::string& message, AlertType type);
  void ShowAlertMessage(AlertType type, std::vector<AlertPart> data);

  // For the alerts themselves.
  void EnqueueAlertItem(UIAlertItem* item);

protected:
  void OnEnable() override;

private:
  struct AlertData {
    std::vector<AlertPart> data;
    AlertType type;
  };
  engine::Routine DOShowAlert();

  engine::Ref<engine::SceneObject> alertContainer;
  engine::Ref<UIAlertItem> alertTemplate;
  float alertTimeShow = 2;

  bool _showingAlert = false;
  AlertItemPool<UIAlertItem> _alertItemPool;
  std::deque<AlertData> _pendingAlerts;
};

}  // namespace Orvo::UI
