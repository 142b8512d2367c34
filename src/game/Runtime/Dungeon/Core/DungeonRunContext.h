#pragma once

#include "game/Runtime/Dungeon/Config/DungeonRows.h"

namespace Quillora::Dungeon {

namespace Config {
class DungeonConfigRepository;
}
namespace Integration {
class ICombatSystem;
}

namespace Core {

// What was started, for everybody who takes part in a run.
struct DungeonRunContext {
  const Config::DungeonModeRow& Mode;
  const Config::EntryCostRow* EntryCost;  // none: the mode is free
  const Config::DungeonConfigRepository& ConfigRepository;
  Integration::ICombatSystem& CombatSystem;
  int Seed;  // of the run's rewards
  int SelectedChapter;
  int SelectedStage;  // within the chapter
};

}  // namespace Core
}  // namespace Quillora::Dungeon
