/*
 * Declares the perks and their rarities as enums whose constants can also be reached by name.
 */
#pragma once

#include "engine/describe/Describe.h"

namespace Tarnholm {

// The perks that a battle offers. Tokens are battle gold.
enum class RogueliteChoiceId {
  // Zero, and what a perk record holds until its Id is set.
  None,
  TroopHpRare,
  TroopHpEpic,
  TroopHpLegendary,
  TroopAtkRare,
  TroopAtkEpic,
  TroopAtkLegendary,
  BuildingSpawnSpeedRare,
  BuildingSpawnSpeedEpic,
  BuildingSpawnSpeedLegendary,
  BuildingHpRare,
  BuildingHpEpic,
  BuildingHpLegendary,
  SwordsmanHpRare,
  SwordsmanHpEpic,
  SwordsmanHpLegendary,
  SwordsmanAtkRare,
  SwordsmanAtkEpic,
  SwordsmanAtkLegendary,
  SwordsmanBarracksSpawnSpeedRare,
  SwordsmanBarracksSpawnSpeedEpic,
  SwordsmanBarracksSpawnSpeedLegendary,
  ArcherHpRare,
  ArcherHpEpic,
  ArcherHpLegendary,
  ArcherAtkRare,
  ArcherAtkEpic,
  ArcherAtkLegendary,
  ArcheryBarracksSpawnSpeedRare,
  ArcheryBarracksSpawnSpeedEpic,
  ArcheryBarracksSpawnSpeedLegendary,
  KnightHpRare,
  KnightHpEpic,
  KnightHpLegendary,
  KnightAtkRare,
  KnightAtkEpic,
  KnightAtkLegendary,
  KnightBarracksSpawnSpeedRare,
  KnightBarracksSpawnSpeedEpic,
  KnightBarracksSpawnSpeedLegendary,
  // From here on the names begin with Player, by which IsIntegerValue knows whole amounts: a 5
  // stays 5, while 0.15 of a perk above becomes 15 percent. This one has no Rare or Epic form,
  // unlike the others.
  PlayerTokenPerUpgradeLegendary,
  PlayerExpPerUpgradeRare,
  PlayerExpPerUpgradeEpic,
  PlayerExpPerUpgradeLegendary,
  PlayerTokenPer20sRare,
  PlayerTokenPer20sEpic,
  PlayerTokenPer20sLegendary,
  PlayerTokenReceiveRare,
  PlayerTokenReceiveEpic,
  PlayerTokenReceiveLegendary
};
// Goes with the list in the source file, which has to name the same constants.
DESCRIBED_ENUM(RogueliteChoiceId)

enum class RogueliteChoiceRarity { Rare, Epic, Legendary };
DESCRIBED_ENUM(RogueliteChoiceRarity)

}  // namespace Tarnholm
