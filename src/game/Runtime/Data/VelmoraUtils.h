#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "frameworks/core/Utils/RandomPicks.h"
#include "game/Runtime/Data/VelmoraDefine.h"

namespace Quillora {

// How the game writes numbers, durations and rarities.
struct VelmoraUtils {
  static std::string FormatNumber(double value);            // 999, 1.23K, 1M
  static std::string FormatDuration(float seconds);         // its two largest parts: "1h 2m"
  static std::string FormatDurationShort(float seconds);    // the same, rounded up
  static std::string GetDisplayName(VelmoraRarity rarity);  // the wizard's title for it: "Novice"
};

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
