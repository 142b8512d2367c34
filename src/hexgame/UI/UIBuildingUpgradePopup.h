#pragma once

#include <string>

#include "frameworks/ui/UIPopup/UIPopup.h"

namespace engine {
class Button;
class Label;
}  // namespace engine
namespace Sorvani::Utils {
class ListItemGenerator;
}

namespace Tarnholm {

class BuildingController;
class UIBuildingCard;

// What a building does, and buttons to upgrade or sell it.
class UIBuildingUpgradePopup : public Orvo::UI::UIPopup {
  COMPONENT(UIBuildingUpgradePopup)
public:
  struct Param {
    engine::Ref<BuildingController> Building;  // one that stands on the board
    std::string BuildingId;                    // else one of this id
    int Star = 0;                              // at this star
    bool BaseStatsOnly = false;                // without what neighbours and perks add
    bool HideActionButtons = false;
  };

  void OnUpgradeClick();
  void OnSellClick();

protected:
  void OnShowing() override;
  void OnUpdate() override;

private:
  void ApplyData();
  void ApplyPreviewData();
  void ShowTexts(const std::string& id, const std::string& description, const std::string& buff);
  void ApplyButtons();

  engine::Ref<engine::Label> _txtName, _txtDesc;
  engine::Ref<engine::SceneObject> _buffRoot;
  engine::Ref<engine::Label> _txtBuffDesc;
  engine::Ref<UIBuildingCard> _card;
  engine::Ref<Sorvani::Utils::ListItemGenerator> _statsGenerator;
  engine::Ref<engine::SceneObject> _buttons, _objHint;  // the hint is how to buy it
  engine::Ref<engine::Button> _btnUpgrade, _btnSell;
  engine::Ref<engine::Label> _txtUpgradePrice, _txtSellPrice;

  Param _param;
};

}  // namespace Tarnholm
