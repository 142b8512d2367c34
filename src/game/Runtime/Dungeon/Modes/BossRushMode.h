#pragma once

#include "game/Runtime/Dungeon/Modes/SequentialWaveDungeonModeBase.h"

namespace Quillora::Dungeon::Modes {

// Few enemies, and huge ones; they leave eggs behind.
class BossRushMode : public SequentialWaveDungeonModeBase {
public:
  std::string_view ModeType() const override { return "BossRush"; }

protected:
  std::vector<std::string_view> EncounterTags() const override { return {"dungeon", "boss_rush"}; }
};

}  // namespace Quillora::Dungeon::Modes
