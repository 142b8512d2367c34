#pragma once

#include "game/Runtime/Dungeon/Modes/SequentialWaveDungeonModeBase.h"

namespace Quillora::Dungeon::Modes {

// Many quick ones, who have gold and essence.
class HammerThiefMode : public SequentialWaveDungeonModeBase {
public:
  std::string_view ModeType() const override { return "HammerThief"; }

protected:
  std::vector<std::string_view> EncounterTags() const override { return {"dungeon", "hammer_thief"}; }
};

}  // namespace Quillora::Dungeon::Modes
