#pragma once

#include <compare>
#include <map>

#include "game/Runtime/Data/VelmoraEnums.h"

namespace Quillora {

// The point of the campaign that opens something. One whose numbers are all 0 is always reached.
struct UnlockPoint {
  int Chapter = 0;
  int Stage = 0;
  int Wave = 0;

  bool IsReachedAt(int chapter, int stage, int wave = 1) const;
  auto operator<=>(const UnlockPoint&) const = default;
};

// Numbers that hold for the whole game.
struct VelmoraDefine {
  static constexpr int IdleGoldPerInterval = 1;
  static constexpr float IdleGoldIntervalSeconds = 1;
  static constexpr int IdleEssencePerInterval = 1;
  static constexpr float IdleEssenceIntervalSeconds = 60;
  static constexpr float IdleMaxCollectionSeconds = 14400;
  static constexpr float IdleClaimCooldownSeconds = 120;
  static constexpr float AttackSpellActiveSliderSeconds = 0.8f;

  static constexpr int SpellLevelMin = 1;
  static constexpr int SpellLevelMax = 100;
  // The level of a crafted spell, by its rarity compared with the best one of its element so far.
  static constexpr int CraftLevelLowerRarityMin = 95;
  static constexpr int CraftLevelLowerRarityMax = 100;
  static constexpr int CraftLevelEqualRarityMinOffset = -5;
  static constexpr int CraftLevelEqualRarityMaxOffset = 10;
  static constexpr int CraftLevelHigherRarityMin = 1;
  static constexpr int CraftLevelHigherRarityMax = 10;

  static constexpr int EggIncubateSlotPrice = 200;  // gems
  static constexpr int MAX_EQUIPPED_PETS = 3;
  static constexpr int MAX_INCUBATING_EGGS = 3;
  static constexpr int PetSkipCostBase = 1;

  static const std::map<int, UnlockPoint> PetSlotUnlock;
  static const std::map<DungeonModeType, UnlockPoint> DungeonModeUnlock;
  static const std::map<GameplayFeatureType, UnlockPoint> GameplayFeatureUnlock;
};

}  // namespace Quillora
