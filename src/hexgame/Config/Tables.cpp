// What the tables answer besides their rows.

#include <fmt/format.h>

#include <algorithm>
#include <cstdlib>

#include "engine/base/Math.h"
#include "frameworks/core/Utils/Format.h"
#include "hexgame/Config/BuildingTables.h"
#include "hexgame/Config/MenuTables.h"
#include "hexgame/Config/PerkTables.h"
#include "hexgame/Config/StageTables.h"
#include "hexgame/Config/TroopTables.h"

namespace Tarnholm {

// Buildings -------------------------------------------------------------------------------------------------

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

// Joins the parts with an underscore, as in Soldier_Armory. Indexes are both filled and searched
// with keys made here, so a change of the format reaches both sides.
std::string MakeKey(std::string_view id, std::string_view detail) {
  return fmt::format("{}_{}", id, detail);
}

// The same with a number: Castle and 2 give Castle_2.
std::string MakeKey(std::string_view id, int star) {
  return fmt::format("{}_{}", id, star);
}

// Menu ------------------------------------------------------------------------------------------------------

DESCRIBE(ConfigNameAndDescriptionRecord) {
  FIELDS(Id, Name, Description);
}
DESCRIBE(ConfigFeatureRewardRecord) {
  FIELDS(Id, StageUnlock, Feature, IconName, Name);
}
DESCRIBE(ConfigSkillTreeRecord) {
  FIELDS(SkillId, SkillName);
}
DESCRIBE(ConfigSkillTreeUnlockRecord) {
  FIELDS(Index, Stage, SkillId, Value, AddValue, Cost);
}
DESCRIBE(ConfigWinstreakRecord) {
  FIELDS(WinstreakCount, Reward);
}

// Compares StageUnlock for equality, so rewards of earlier stages are left out. The pointers lead
// to the table's rows and must not outlive them.
std::vector<const ConfigFeatureRewardRecord*> ConfigFeatureReward::GetByStage(int stage) const {
  std::vector<const ConfigFeatureRewardRecord*> rewards;
  for (const ConfigFeatureRewardRecord& reward : Records()) {
    if (reward.StageUnlock == stage) rewards.push_back(&reward);
  }
  return rewards;
}

// Perks -----------------------------------------------------------------------------------------------------

DESCRIBE(ConfigRogueliteChoiceRecord) {
  FIELDS(Id, Rarity, MaxStack, StageUnlock, Star1, Star2, Star3, Rate, Description, Icon);
}
DESCRIBE(ConfigRogueliteLevelRecord) {
  FIELDS(Level, Exp);
}

// Stars 1 to 3 pick their own field and any other star gives 0. A fraction is multiplied by 100
// before rounding, so 0.15 becomes 15, whereas rounding first would leave 0. Amounts of the
// player's gold and experience are only rounded.
double ConfigRogueliteChoiceRecord::GetAmount(int star) const {
  const float value = star == 1 ? Star1 : star == 2 ? Star2 : star == 3 ? Star3 : 0;
  return engine::RoundEven(IsIntegerValue(Id) ? value : value * 100);
}

// Only the number is passed on, so a percent sign has to stand in the Description itself.
std::string ConfigRogueliteChoiceRecord::GetDescription(int star) const {
  return Orvo::Format(Description, GetAmount(star));
}

// Decides by the constant's name, not by a column of the table. Renaming a perk to or from a name
// that begins with Player therefore changes how its value is shown.
bool ConfigRogueliteChoiceRecord::IsIntegerValue(RogueliteChoiceId id) {
  return engine::EnumName(id).starts_with("Player");
}

// The level is the number of rows reached, not their Level column; the two agree while the rows
// run 1, 2, 3. With Exp of 0, 10 and 30, 15 gives level 2. An empty table, or less than the first
// row asks for, gives 0.
int ConfigRogueliteLevel::GetLevelByExp(int exp) const {
  int level = 0;
  for (const ConfigRogueliteLevelRecord& row : Records()) {
    // Stops at the first row out of reach, so a lower Exp further down would not be counted.
    if (row.Exp > exp) break;
    ++level;
  }
  return level;
}

// Stages ----------------------------------------------------------------------------------------------------

DESCRIBE(ConfigEnemyRecord) {
  FIELDS(Id, Class, HP, Speed, Attack, AttackSpeed, AttackRange, MaxReloadCount, ReloadTime, RogueliteExp);
}
DESCRIBE(ConfigStageRecord) {
  FIELDS(Stage, Chapter, StageName, StartGold, TotalRows, BlueZoneRows, RedZoneRows, MaxTilesPerRow,
         ClampToBottomRowBounds, Repeatable, Mode, FirstReward, ProgressionReward, CompleteReward, Note,
         RedBuildingHpScale, RedBuildingAtkScale);
}
DESCRIBE(ConfigStageBuildingRecord) {
  FIELDS(Stage, Id, Star, Q, R, GateIndex, Locked);
}
DESCRIBE(ConfigStageGateSpawnRecord) {
  FIELDS(Stage, GateIndex, WaveIndex, WaveDelay, EnemyId, Count, SpawnInterval, HpScale, AtkScale);
}
DESCRIBE(ConfigStageShopPoolRecord) {
  FIELDS(Stage, RogueliteLevel, BoxIdSlot1, BoxIdSlot2, BoxIdSlot3, Note);
}

namespace {

// Rows with a level of 0 or less count as level 1, the same floor that GetBoxId sets for the level
// asked for. It also keeps -1 free to mean no level in FindNearestLevel.
int LevelOf(const ConfigStageShopPoolRecord& row) {
  return std::max(1, row.RogueliteLevel);
}

}  // namespace

// Returns a reference into a row or to the static empty string, so it never refers to a local.
const std::string& ConfigStageShopPool::GetBoxId(int stage, int rogueliteLevel, int slotIndex) const {
  static const std::string none;
  Rows rows = GetRecordsByIndex("Stage", stage);
  // Without rows this is -1 and the loop below has nothing to visit.
  int level = FindNearestLevel(rows, std::max(1, rogueliteLevel));
  for (const ConfigStageShopPoolRecord& row : rows) {
    if (LevelOf(row) != level) continue;
    // Several rows may share the level: one that leaves this slot blank passes the choice to the
    // next. Rows of other levels are not tried, even if all of these are blank.
    if (const std::string& box = GetBoxIdForSlot(row, slotIndex); !box.empty()) return box;
  }
  return none;
}

// For target 5 and rows of levels 1, 4 and 7, it takes 1 first, then 4, which is 1 away instead of
// 4, and keeps 4 because 7 is 2 away.
int ConfigStageShopPool::FindNearestLevel(const Rows& rows, int targetLevel) {
  int nearest = -1;
  for (const ConfigStageShopPoolRecord& row : rows) {
    int level = LevelOf(row);
    int nearer = std::abs(level - targetLevel) - std::abs(nearest - targetLevel);
    // The first row is taken whatever its distance, since the one measured from -1 means nothing.
    // On a tie the lower level wins, which makes the result independent of the order of rows.
    if (nearest < 0 || nearer < 0 || (nearer == 0 && level < nearest)) nearest = level;
  }
  return nearest;
}

// Slots count from 0. The first three return their own field even if it is empty; GetBoxId then
// moves on to another row.
const std::string& ConfigStageShopPool::GetBoxIdForSlot(const ConfigStageShopPoolRecord& row, int slotIndex) {
  switch (slotIndex) {
    case 0:
      return row.BoxIdSlot1;
    case 1:
      return row.BoxIdSlot2;
    case 2:
      return row.BoxIdSlot3;
    default:
      return !row.BoxIdSlot1.empty()   ? row.BoxIdSlot1
             : !row.BoxIdSlot2.empty() ? row.BoxIdSlot2
                                       : row.BoxIdSlot3;
  }
}

// Troops ----------------------------------------------------------------------------------------------------

DESCRIBE(ConfigTroopRecord) {
  FIELDS(Id, Class, Rarity, Star, HP, Attack, Speed, CritRate, CritDamage);
}
DESCRIBE(ConfigTroopLevelRecord) {
  FIELDS(Level, HpAddPercent, AttackAddPercent, CostCoin, Stage);
}
DESCRIBE(ConfigTroopUnlockRecord) {
  FIELDS(Id, Stage);
}
DESCRIBE(ConfigEquipmentRecord) {
  FIELDS(Id, Type, WeaponType, Star, ExBonus, AttackRange, AttackSpeed, MaxReloadCount, ReloadTime);
}
DESCRIBE(ConfigTroopEquipmentRecord) {
  FIELDS(TroopId, EquipmentType, EquipmentId);
}
DESCRIBE(ConfigBuildingWorkshopRecord) {
  FIELDS(Id, Star, EquipmentType, EquipmentStar, AddHPPercent, AddAtkPercent, AddSpeedValue);
}

// Class and star must both match, as a troop's rows differ by star. The result keeps the order of
// the table.
std::vector<const ConfigTroopRecord*> ConfigTroop::GetListTroopByClass(UnitClass unitClass, int star) const {
  std::vector<const ConfigTroopRecord*> troops;
  for (const ConfigTroopRecord& troop : Records()) {
    if (troop.Class == unitClass && troop.Star == star) troops.push_back(&troop);
  }
  return troops;
}

std::vector<const ConfigTroopRecord*> ConfigTroop::GetListTroopByRarity(TroopRarity rarity, int star) const {
  std::vector<const ConfigTroopRecord*> troops;
  for (const ConfigTroopRecord& troop : Records()) {
    if (troop.Rarity == rarity && troop.Star == star) troops.push_back(&troop);
  }
  return troops;
}

// Looks only at rows of star 1, so that a troop with one row per star is listed once. A troop
// without such a row is missing from the result.
std::vector<TroopId> ConfigTroop::GetListTroopByRarity(TroopRarity rarity) const {
  std::vector<TroopId> ids;
  for (const ConfigTroopRecord* troop : GetListTroopByRarity(rarity, 1)) ids.push_back(troop->Id);
  return ids;
}

std::vector<const ConfigEquipmentRecord*> ConfigEquipment::GetListByType(EquipmentType type, int star) const {
  std::vector<const ConfigEquipmentRecord*> items;
  for (const ConfigEquipmentRecord& item : Records()) {
    if (item.Type == type && item.Star == star) items.push_back(&item);
  }
  return items;
}

// Built from the names of the constants, not their numbers.
std::string ConfigTroopEquipment::GetKey(TroopId id, EquipmentType type) {
  return MakeKey(engine::EnumName(id), engine::EnumName(type));
}

// A pair without a row gives None, so callers need no separate check that it exists.
EquipmentId ConfigTroopEquipment::GetEquipmentId(TroopId id, EquipmentType type) const {
  auto found = _byTroopAndType.find(GetKey(id, type));
  return found == _byTroopAndType.end() ? EquipmentId::None : found->second;
}

// Clears first, so that pairs whose rows are gone do not linger.
void ConfigTroopEquipment::RebuildIndex() {
  _byTroopAndType.clear();
  for (const ConfigTroopEquipmentRecord& row : Records()) {
    // If two rows have the same pair, the later one replaces the earlier.
    _byTroopAndType[GetKey(row.TroopId, row.EquipmentType)] = row.EquipmentId;
  }
}

std::string ConfigBuildingWorkshop::GetKey(std::string_view id, int star) {
  return MakeKey(id, star);
}

// One id and star may have several rows, and all of them are returned. An unknown pair gives an
// empty list.
Orvo::RecordList<const ConfigBuildingWorkshopRecord> ConfigBuildingWorkshop::GetByIdAndStar(
    std::string_view id, int star) const {
  auto found = _byIdStar.find(GetKey(id, star));
  if (found == _byIdStar.end()) return {};
  return Orvo::RecordList<const ConfigBuildingWorkshopRecord>(found->second);
}

// The map holds pointers to the table's records, so it has to be rebuilt whenever these are
// replaced or moved. Without clearing, old pointers would stay and each rebuild would append to
// them.
void ConfigBuildingWorkshop::RebuildIndex() {
  _byIdStar.clear();
  for (ConfigBuildingWorkshopRecord& record : OwnRecords()) {
    // Rows with an empty Id are left out of the index. The others gather under their key in table
    // order.
    if (!record.Id.empty()) _byIdStar[GetKey(record.Id, record.Star)].push_back(&record);
  }
}

}  // namespace Tarnholm
