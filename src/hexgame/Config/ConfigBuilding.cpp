/*
 * Names the fields of a building's table row, which holds one star each.
 */
#include "hexgame/Config/ConfigBuilding.h"

namespace Tarnholm {

DESCRIBE(ConfigBuildingRecord) {
  FIELDS(Id, Type, Team, Zone, Footprint, Star, MaxStar, HP, Cooldown, SpawnValue, BankMaxStored, Cost,
         BonusPercent, UpgradeCost, BuildTime, UpgradeTime, TroopLimitAdd, GrantRogueliteChoiceOnDestroy);
}

}  // namespace Tarnholm
