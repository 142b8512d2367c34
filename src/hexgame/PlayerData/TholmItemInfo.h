#pragma once

#include <string>

#include "hexgame/Config/MenuIds.h"

namespace Tarnholm {

// One entry of a reward.
struct TholmItemInfo {
  std::string Id;
  ItemType Type = ItemType::None;
  double Quantity = 0;
};

}  // namespace Tarnholm
