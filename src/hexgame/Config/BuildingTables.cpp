#include "hexgame/Config/BuildingTables.h"

namespace Tarnholm {

DESCRIBE_ENUM(BuildingTeam, Blue, Red, Neutral)
DESCRIBE_ENUM(BuildingType, Main, Economy, Military, Workshop, Tower, EnemySpawnGate, Resource, Obstacle)
DESCRIBE_ENUM(BuildingId, Castle, Farmland, WindmillBarn, Bank, Mine, SwordsmanBarracks, ArcheryBarracks,
              KnightBarracks, WizardUniversity, Blacksmith, Armory, Stables, EngineerGuild, TowerArrow,
              TowerEnemyArrow1, EnemySpawnGate1, ResourceMine, Rock)
DESCRIBE_ENUM(BuildingStats, HP, MaxUnit, ProductionTime, GoldSaved, GoldPerCycle, TilesExpanded)

DESCRIBE(ConfigBuildingRecord) {
  FIELDS(Id, Type, Team, Zone, Footprint, Star, MaxStar, HP, Cooldown, SpawnValue, BankMaxStored, Cost,
         BonusPercent, UpgradeCost, BuildTime, UpgradeTime, TroopLimitAdd, GrantRogueliteChoiceOnDestroy);
}
DESCRIBE(ConfigTowerRecord) {
  FIELDS(Id, Star, Attack, AttackRange, AttackSpeed, ReloadTime, MaxReloadCount);
}
DESCRIBE(ConfigBoxShopPoolRecord) {
  FIELDS(BoxId, Id, Star, Rate, MaxCount);
}

}  // namespace Tarnholm
