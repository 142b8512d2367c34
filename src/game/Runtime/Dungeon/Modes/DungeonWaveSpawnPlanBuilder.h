#pragma once

#include "game/Runtime/Dungeon/Core/DungeonRunContext.h"
#include "game/Runtime/Dungeon/Modes/DungeonWaveSpawnPlan.h"

namespace Quillora::Dungeon::Modes {

// Reads from the tables what a run will meet.
struct DungeonWaveSpawnPlanBuilder {
  // A stage without rows has as many waves as its mode says, of one enemy each.
  static std::vector<DungeonWaveSpawnPlan> Build(const Core::DungeonRunContext& context, int selectedChapter,
                                                 int selectedStage);
};

}  // namespace Quillora::Dungeon::Modes
