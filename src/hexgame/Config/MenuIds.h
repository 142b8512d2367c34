#pragma once

#include "engine/describe/Describe.h"

namespace Tarnholm {

// What a reward can be.
enum class ItemType { None = 0, Coin = 1, Gem = 3, FeatureReward = 4 };
DESCRIBED_ENUM(ItemType)

// What opens as the player advances.
enum class TholmFeature { None = 0, SkillTree = 2, Troops = 3, Battle = 8 };
DESCRIBED_ENUM(TholmFeature)

enum class SkillId { TroopHP, TroopDMG, PowerupDMG, CoinBonus, BuildingHP, Luck, TroopLimit };
DESCRIBED_ENUM(SkillId)

}  // namespace Tarnholm
