/*
 * Turns the table rows of a stage into the list of waves a run plays, in order. Waves without rows
 * are left out and the rest numbered without gaps. Only if no wave has any rows are waves made up
 * from the mode's own count, with one fallback enemy in each.
 */
#include "game/Runtime/Dungeon/Modes/DungeonWaveSpawnPlanBuilder.h"

#include <algorithm>

#include "game/Runtime/Config/SpawnSlots.h"
#include "game/Runtime/Dungeon/Config/DungeonConfigRepository.h"

namespace Quillora::Dungeon::Modes {

namespace {

const std::vector<int> DEFAULT_SLOTS = {6};  // on the lane

std::string ResolveFallbackEnemyId(const Core::DungeonRunContext& context, int chapter, int stage) {
  const std::string& mode = context.Mode.ModeType;
  // Wave 1 of the stage itself comes first, then that of 1-1 in the same mode, and last a fixed
  // id.
  const Config::StageWaveRow* row = context.ConfigRepository.GetStageWave(mode, chapter, stage, 1);
  if (!row) row = context.ConfigRepository.GetStageWave(mode, 1, 1, 1);
  return row ? row->EnemyId : "Slime";
}

}  // namespace

std::vector<DungeonWaveSpawnPlan> DungeonWaveSpawnPlanBuilder::Build(const Core::DungeonRunContext& context,
                                                                     int selectedChapter, int selectedStage) {
  const int chapter = std::max(selectedChapter, 1), stage = std::max(selectedStage, 1);
  const Config::DungeonConfigRepository& tables = context.ConfigRepository;
  std::vector<DungeonWaveSpawnPlan> plans;
  std::vector<const Config::StageWaveRow*> rows;
  const int waves = tables.GetMaxWave(context.Mode.ModeType, chapter, stage);
  for (int wave = 1; wave <= waves; ++wave) {
    if (tables.CopyStageWaves(context.Mode.ModeType, chapter, stage, wave, rows) == 0) continue;
    // DisplayWave counts the waves kept, SourceWave is the table's: with rows for 1 and 3 only,
    // wave 3 is displayed as 2 and waits in room 2.
    DungeonWaveSpawnPlan plan{static_cast<int>(plans.size()) + 1, chapter, stage, wave, {}};
    for (const Config::StageWaveRow* row : rows) {
      std::vector<int> slots = ParseSpawnSlots(row->EnemySpawnSlots);
      plan.SpawnEntries.push_back(
          {row->EnemyId, row->EnemyHpScale, row->EnemyAtkScale, slots.empty() ? DEFAULT_SLOTS : slots});
    }
    plans.push_back(std::move(plan));
  }
  if (!plans.empty()) return plans;
  // A mode with 0 waves leaves the list empty, which StartRun takes for an invalid config.
  for (int wave = 1; wave <= context.Mode.WavesPerStage; ++wave) {
    plans.push_back({wave,
                     chapter,
                     stage,
                     wave,
                     {{ResolveFallbackEnemyId(context, chapter, stage), 1, 1, DEFAULT_SLOTS}}});
  }
  return plans;
}

}  // namespace Quillora::Dungeon::Modes
