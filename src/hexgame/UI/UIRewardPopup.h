#pragma once

#include <string>
#include <vector>

#include "frameworks/ui/UIPopup/UIPopup.h"
#include "hexgame/PlayerData/TholmItemInfo.h"

namespace Tarnholm {

// Shows what the player has got.
class UIRewardPopup : public Orvo::UI::UIPopup {
  COMPONENT(UIRewardPopup)
public:
  struct Param {
    std::string Title, Des;
    std::vector<TholmItemInfo> LstInfos;
  };
};

}  // namespace Tarnholm
