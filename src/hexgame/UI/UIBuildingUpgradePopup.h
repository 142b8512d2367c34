#pragma once

#include <string>

#include "frameworks/ui/UIPopup/UIPopup.h"

namespace Tarnholm {

class BuildingController;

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
};

}  // namespace Tarnholm
