#include "hexgame/Config/BuildingTables.h"

namespace Tarnholm {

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
