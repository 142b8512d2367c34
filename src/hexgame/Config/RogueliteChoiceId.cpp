/*
 * Lists the constants of perks and rarities by name, in the order of their enums. A constant added
 * to an enum belongs in its list too.
 */
#include "hexgame/Config/RogueliteChoiceId.h"

namespace Tarnholm {

DESCRIBE_ENUM(RogueliteChoiceId, None, TroopHpRare, TroopHpEpic, TroopHpLegendary, TroopAtkRare, TroopAtkEpic,
              TroopAtkLegendary, BuildingSpawnSpeedRare, BuildingSpawnSpeedEpic, BuildingSpawnSpeedLegendary,
              BuildingHpRare, BuildingHpEpic, BuildingHpLegendary, SwordsmanHpRare, SwordsmanHpEpic,
              SwordsmanHpLegendary, SwordsmanAtkRare, SwordsmanAtkEpic, SwordsmanAtkLegendary,
              SwordsmanBarracksSpawnSpeedRare, SwordsmanBarracksSpawnSpeedEpic,
              SwordsmanBarracksSpawnSpeedLegendary, ArcherHpRare, ArcherHpEpic, ArcherHpLegendary,
              ArcherAtkRare, ArcherAtkEpic, ArcherAtkLegendary, ArcheryBarracksSpawnSpeedRare,
              ArcheryBarracksSpawnSpeedEpic, ArcheryBarracksSpawnSpeedLegendary, KnightHpRare, KnightHpEpic,
              KnightHpLegendary, KnightAtkRare, KnightAtkEpic, KnightAtkLegendary,
              KnightBarracksSpawnSpeedRare, KnightBarracksSpawnSpeedEpic, KnightBarracksSpawnSpeedLegendary,
              PlayerTokenPerUpgradeLegendary, PlayerExpPerUpgradeRare, PlayerExpPerUpgradeEpic,
              PlayerExpPerUpgradeLegendary, PlayerTokenPer20sRare, PlayerTokenPer20sEpic,
              PlayerTokenPer20sLegendary, PlayerTokenReceiveRare, PlayerTokenReceiveEpic,
              PlayerTokenReceiveLegendary)
DESCRIBE_ENUM(RogueliteChoiceRarity, Rare, Epic, Legendary)

}  // namespace Tarnholm
