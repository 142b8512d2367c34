#pragma once

#include <string>
#include <string_view>

#include "game/Runtime/Data/VelmoraEnums.h"

namespace Quillora {

// The draws of a craft that only need the tables.
struct VelmoraSpellRoll {
  // Any spell of this rarity, if possible of the element; without tables "Fire_4a" and the like.
  static std::string ResolveSpellIdByRarity(VelmoraRarity rarity, std::string_view preferredElement = {});
  static int GetRarityMaxLevel(VelmoraRarity rarity);
  // Both ends included, as far as the rarity goes.
  static int RollCraftLevelFromRange(VelmoraRarity rarity, int minLevel, int maxLevel);
};

}  // namespace Quillora
