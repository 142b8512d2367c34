#pragma once

#include <string>

#include "game/Runtime/Data/VelmoraDefine.h"

namespace Quillora {

// How the game writes numbers, durations and rarities.
struct VelmoraUtils {
  static std::string FormatNumber(double value);            // 999, 1.23K, 1M
  static std::string FormatDuration(float seconds);         // its two largest parts: "1h 2m"
  static std::string FormatDurationShort(float seconds);    // the same, rounded up
  static std::string GetDisplayName(VelmoraRarity rarity);  // the wizard's title for it: "Novice"
};

}  // namespace Quillora
