/*
 * Describes the stage tables and chooses the box for a place in the battle's shop. GetBoxId takes
 * the rows of the stage, lets FindNearestLevel settle on one level, then asks GetBoxIdForSlot of
 * each row of that level until one names a box. Both steps read levels through LevelOf, so they
 * agree on what a row's level is.
 */
#include "hexgame/Config/StageTables.h"

#include <algorithm>
#include <cstdlib>

namespace Tarnholm {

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

// A level of 0 or less counts as 1.
int LevelOf(const ConfigStageShopPoolRecord& row) {
  return std::max(1, row.RogueliteLevel);
}

}  // namespace

const std::string& ConfigStageShopPool::GetBoxId(int stage, int rogueliteLevel, int slotIndex) const {
  // Static, because the caller gets a reference to it.
  static const std::string none;
  Rows rows = GetRecordsByIndex("Stage", stage);
  int level = FindNearestLevel(rows, std::max(1, rogueliteLevel));
  for (const ConfigStageShopPoolRecord& row : rows) {
    if (LevelOf(row) != level) continue;
    if (const std::string& box = GetBoxIdForSlot(row, slotIndex); !box.empty()) return box;
  }
  return none;
}

int ConfigStageShopPool::FindNearestLevel(const Rows& rows, int targetLevel) {
  int nearest = -1;
  for (const ConfigStageShopPoolRecord& row : rows) {
    int level = LevelOf(row);
    // Below 0 if this row is closer than the best so far, 0 if equally close. For target 4, levels
    // 2 and 6 tie and 2 wins in either order.
    int nearer = std::abs(level - targetLevel) - std::abs(nearest - targetLevel);
    if (nearest < 0 || nearer < 0 || (nearer == 0 && level < nearest)) nearest = level;
  }
  return nearest;
}

const std::string& ConfigStageShopPool::GetBoxIdForSlot(const ConfigStageShopPoolRecord& row, int slotIndex) {
  switch (slotIndex) {
    case 0:
      return row.BoxIdSlot1;
    case 1:
      return row.BoxIdSlot2;
    case 2:
      return row.BoxIdSlot3;
    default:
      // Reached by negative slots too. If no slot is named, the third one's empty string is
      // returned.
      return !row.BoxIdSlot1.empty()   ? row.BoxIdSlot1
             : !row.BoxIdSlot2.empty() ? row.BoxIdSlot2
                                       : row.BoxIdSlot3;
  }
}

}  // namespace Tarnholm
