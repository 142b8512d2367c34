#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "frameworks/core/Utils/RandomPicks.h"
#include "game/Runtime/Data/VelmoraDefine.h"

namespace Quillora {

// One entry of a reward.
struct QLItemInfo {
  std::string Id;
  ItemType Type = ItemType::None;
  double Quantity = 0;
};

// Random picks, and rewards written as "gold:10_20;gem:1_2".
struct TholmUtils : Orvo::RandomPicks {
  // One entry for each id, with all that the list has of it.
  static std::vector<QLItemInfo> MergeItemInList(const std::vector<QLItemInfo>& lstItem);

  // The quantity is drawn from the range that the text gives. Entries without one are left out.
  static std::vector<QLItemInfo> ParseStringToListItemInfo(std::string_view str);
  static std::optional<QLItemInfo> ParseStringToItemInfo(std::string_view str);
};

}  // namespace Quillora
