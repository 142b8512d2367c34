#pragma once

#include <vector>

#include "frameworks/ui/UIPopup/UIPopup.h"
#include "hexgame/PlayerData/TholmItemInfo.h"

namespace Tarnholm {

// The end of a battle that was lost.
class UILosePopup : public Orvo::UI::UIPopup {
  COMPONENT(UILosePopup)
public:
  struct Param {
    int Stage = 0;
    int RogueliteLevel = 0;
    std::vector<TholmItemInfo> Rewards;  // what was paid
  };
};

}  // namespace Tarnholm
