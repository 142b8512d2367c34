#pragma once

#include "engine/describe/Describe.h"

namespace Quillora::Dungeon::Core {

enum class DungeonEndReason {
  None,
  Completed,  // every wave was cleared
  TimeUp,     // nothing ends a run with it yet
  PlayerDefeated,
  ManualExit,
  InvalidConfig  // there was nobody to fight
};
DESCRIBED_ENUM(DungeonEndReason)

// Only a success pays, counts as progress and costs keys.
constexpr bool IsSuccess(DungeonEndReason reason) {
  return reason == DungeonEndReason::Completed || reason == DungeonEndReason::TimeUp;
}

}  // namespace Quillora::Dungeon::Core
