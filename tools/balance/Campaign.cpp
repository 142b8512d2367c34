/*
 * Turns the rows of the wave tables into rooms of enemy groups that a fight can use. The
 * constructor reads the whole campaign once and keeps it, so the other lookups work on a flat
 * index from 0; dungeon rooms are built anew at each call and not kept. Both ways share MakeGroup,
 * and both need the config tables to be loaded beforehand.
 */
#include "balance/Campaign.h"

#include <fmt/format.h>

#include "engine/base/Text.h"
#include "game/Runtime/Config/ConfigBattleStageWave.h"
#include "game/Runtime/Config/ConfigDungeonStageWave.h"
#include "game/Runtime/Config/ConfigEnemy.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"

namespace Quillora::Balance {

namespace {

EnemyGroup MakeGroup(const std::string& enemy, const std::string& slots, float hpScale, float attackScale) {
  EnemyGroup group{VelmoraConfigManager::Enemy->Get(enemy), {}, hpScale, attackScale};
  // Slots come as text such as "1;3", which becomes 1 and 3. Each part must be a number, since the
  // parsed result is used without a check.
  for (std::string_view slot : engine::Split(slots, ';')) group.Slots.push_back(*engine::ParseInt(slot));
  return group;
}

}  // namespace

Campaign::Campaign() {
  const ConfigBattleStageWave& table = *VelmoraConfigManager::BattleStageWave;
  std::vector<const ConfigBattleStageWaveRecord*> groups;
  for (int chapter = 1; chapter <= table.GetMaxChapter(); ++chapter) {
    for (int number = 1; number <= table.GetMaxStage(chapter); ++number) {
      // Chapters, stages and waves count from 1 in the table, but places in the vectors from 0:
      // the first stage of chapter 1 has index 0, and wave 3 is room 2.
      Stage& stage = _stages.emplace_back(Stage{chapter, number, {}});
      for (int wave = 1; wave <= table.GetMaxWave(chapter, number); ++wave) {
        table.CopyRecords(chapter, number, wave, groups);
        Room& room = stage.Rooms.emplace_back();
        for (const ConfigBattleStageWaveRecord* row : groups) {
          room.push_back(
              MakeGroup(row->EnemyUnitId, row->EnemySpawnSlots, row->EnemyHpScale, row->EnemyAtkScale));
        }
      }
    }
  }
}

std::string Campaign::Name(int stage) const {
  return fmt::format("{}-{}", Chapter(stage), Number(stage));
}

int Campaign::Find(int chapter, int number) const {
  for (int stage = 0; stage < StageCount(); ++stage) {
    if (Chapter(stage) == chapter && Number(stage) == number) return stage;
  }
  // No such stage: the count is one past the last index, so callers must compare before they pass
  // it to Rooms, Chapter or Number.
  return StageCount();
}

std::vector<Room> Campaign::DungeonRooms(std::string_view mode, int chapter, int number) {
  const ConfigDungeonStageWave& table = *VelmoraConfigManager::DungeonStageWave;
  // All rooms exist before the rows are read, so the rows of different waves may come in any
  // order, and a wave without rows stays an empty room.
  std::vector<Room> rooms(static_cast<std::size_t>(table.GetMaxWave(mode, chapter, number)));
  for (const ConfigDungeonStageWaveRecord& row : table.Records()) {
    if (row.ModeId != mode || row.Chapter != chapter || row.Stage != number) continue;
    rooms[static_cast<std::size_t>(row.Wave) - 1].push_back(
        MakeGroup(row.EnemyId, row.EnemySpawnSlots, row.EnemyHpScale, row.EnemyAtkScale));
  }
  return rooms;
}

}  // namespace Quillora::Balance
