#pragma once

#include "engine/describe/Describe.h"
#include "frameworks/core/ConfigSystem/ConfigDataTable.h"

// The tables of the perks that a battle offers.

namespace Tarnholm {

// What earns the player a choice of perks.
enum class PerkSource { LevelUp, TowerDestroy };

// The perks that a battle offers. Tokens are battle gold.
enum class RogueliteChoiceId {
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

enum class RogueliteChoiceRarity { Rare, Epic, Legendary };

// A perk.
struct ConfigRogueliteChoiceRecord {
  RogueliteChoiceId Id = RogueliteChoiceId::None;
  RogueliteChoiceRarity Rarity = RogueliteChoiceRarity::Rare;
  int MaxStack = 0;                       // times it can be taken
  int StageUnlock = 0;                    // the first stage that offers it
  float Star1 = 0, Star2 = 0, Star3 = 0;  // what it gives after being taken once, twice or three times
  float Rate = 0;                         // its weight among the offers
  std::string Description;                // with {0} for the value
  std::string Icon;
  DESCRIBED(ConfigRogueliteChoiceRecord)

  double GetAmount(int star) const;  // as players read it: gold, experience, else percent
  std::string GetDescription(int star) const;
  // Those of the player's gold and experience are amounts, all others fractions.
  static bool IsIntegerValue(RogueliteChoiceId id);
};

class ConfigRogueliteChoice : public Orvo::ConfigDataTable<ConfigRogueliteChoiceRecord> {
public:
  const ConfigRogueliteChoiceRecord* GetRogueliteChoice(RogueliteChoiceId id) const {
    return GetRecordByIndex("Id", id);
  }

protected:
  void RebuildIndex() override { RebuildIndexByField("Id"); }
};

struct ConfigRogueliteLevelRecord {
  int Level = 0;
  int Exp = 0;  // in total, from the battle's beginning
  DESCRIBED(ConfigRogueliteLevelRecord)
};

// The perk levels of a battle: 1, 2, 3... by rising experience.
class ConfigRogueliteLevel : public Orvo::ConfigDataTable<ConfigRogueliteLevelRecord> {
public:
  const ConfigRogueliteLevelRecord* GetLevel(int level) const { return GetRecordByIndex("Level", level); }
  int GetLevelByExp(int exp) const;

protected:
  void RebuildIndex() override { RebuildIndexByField("Level"); }
};

}  // namespace Tarnholm
