/*
 * Names the table fields of buildings, towers and shop offers, and builds the keys under which
 * rows are found by id and star.
 */
#include "hexgame/Config/BuildingTables.h"

#include <fmt/format.h>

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

// Gives the same key for "2" as the overload below does for the number 2.
std::string MakeKey(std::string_view id, std::string_view detail) {
  return fmt::format("{}_{}", id, detail);
}

std::string MakeKey(std::string_view id, int star) {
  return fmt::format("{}_{}", id, star);
}

}  // namespace Tarnholm
