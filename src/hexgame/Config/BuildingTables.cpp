#include "hexgame/Config/BuildingTables.h"

#include <algorithm>

#include "engine/base/Text.h"

namespace Tarnholm {

DESCRIBE_ENUM(BuildingTeam, Blue, Red, Neutral)
DESCRIBE_ENUM(BuildingType, Main, Economy, Military, Workshop, Tower, EnemySpawnGate, Resource, Obstacle)
DESCRIBE_ENUM(BuildingId, Castle, Farmland, WindmillBarn, Bank, Mine, SwordsmanBarracks, ArcheryBarracks,
              KnightBarracks, WizardUniversity, Blacksmith, Armory, Stables, EngineerGuild, TowerArrow,
              TowerEnemyArrow1, EnemySpawnGate1, ResourceMine, Rock)
DESCRIBE_ENUM(BuildingHelp, None, Gold, Speed, SpeedAfar, Equipment, Efficiency)
DESCRIBE_ENUM(BuildingStats, HP, MaxUnit, ProductionTime, GoldSaved, GoldPerCycle, TilesExpanded)

DESCRIBE(ConfigBuildingRecord) {
  FIELDS(Id, Type, Team, Zone, Footprint, Star, MaxStar, HP, Cooldown, SpawnValue, BankMaxStored, Cost,
         BonusPercent, UpgradeCost, BuildTime, UpgradeTime, TroopLimitAdd, GrantRogueliteChoiceOnDestroy,
         Helps, FreeTiles);
}
DESCRIBE(ConfigTowerRecord) {
  FIELDS(Id, Star, Attack, AttackRange, AttackSpeed, ReloadTime, MaxReloadCount);
}
DESCRIBE(ConfigBoxShopPoolRecord) {
  FIELDS(BoxId, Id, Star, Rate, MaxCount);
}

std::vector<BuildingHelp> ConfigBuildingRecord::HelpFor(const ConfigBuildingRecord& other) const {
  std::vector<BuildingHelp> help;
  for (std::string_view part : engine::Split(Helps, ';')) {
    const std::vector<std::string_view> words = engine::Split(part, ':');
    const auto kind = engine::ParseEnum<BuildingHelp>(words.front());
    if (!kind || words.size() != 2) continue;
    const std::vector<std::string_view> whom = engine::Split(words[1], ',');
    const bool isMeant = std::any_of(whom.begin(), whom.end(), [&](std::string_view name) {
      return name == other.Id || name == engine::EnumName(other.Type);
    });
    if (isMeant) help.push_back(*kind);
  }
  return help;
}

}  // namespace Tarnholm
