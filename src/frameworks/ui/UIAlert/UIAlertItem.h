#pragma once

#include <string>
#include <variant>
#include <vector>

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "frameworks/ui/UIAlert/AlertType.h"

namespace Orvo::UI {

class UIAlertManager;

// A text or a picture in an alert.
using AlertPart = std::variant<std::string, const engine::Sprite*>;

// One alert of the UIAlertManager: texts and pictures side by side, made from one template of each.
class UIAlertItem : public engine::Component {
  COMPONENT(UIAlertItem)
public:
  engine::Ref<UIAlertManager> Manager;

  void Show(float alertTimeShow, float startPositionY, AlertType type, const std::vector<AlertPart>& data);

protected:
  void OnWake() override;

private:
  void OnShowComplete();

  engine::Ref<engine::Label> AlertMessage;
  engine::Ref<engine::Image> AlertIcon;
  engine::Ref<engine::SceneObject> Container;
  engine::Color AlertNormalColor, AlertErrorColor;

  std::vector<engine::Ref<engine::Label>> _msgPool;
  std::vector<engine::Ref<engine::Image>> _imgPool;
};

}  // namespace Orvo::UI
