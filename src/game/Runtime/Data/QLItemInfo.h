#pragma once

#include <string>

#include "game/Runtime/Data/VelmoraEnums.h"

namespace Quillora {

// One entry of a reward.
struct QLItemInfo {
  std::string Id;
  ItemType Type = ItemType::None;
  double Quantity = 0;
};

}  // namespace Quillora
