#pragma once

#include "frameworks/ui/UIPopup/UIPopup.h"

namespace Tarnholm {

class BuildingController;

// What lies over the board during a battle: the next enemies, the perk level, the settings button.
class UIGamePlayPopup : public Orvo::UI::UIPopup {
  COMPONENT(UIGamePlayPopup)
};

}  // namespace Tarnholm
