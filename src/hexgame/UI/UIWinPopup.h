#pragma once

#include <vector>

#include "frameworks/ui/UIPopup/UIPopup.h"
#include "hexgame/PlayerData/TholmItemInfo.h"

namespace Tarnholm {

// The end of a battle that was won.
class UIWinPopup : public Orvo::UI::UIPopup {
  COMPONENT(UIWinPopup)
public:
  struct Param {
    int Stage = 0;
    int RogueliteLevel = 0;
    std::vector<TholmItemInfo> Rewards;  // what was paid
  };
};

}  // namespace Tarnholm
