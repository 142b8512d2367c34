#pragma once

#include <string>

#include "game/Runtime/Dungeon/Config/DungeonRows.h"

namespace Quillora::Dungeon::Persistence {

// Each dungeon has keys of its own, whatever item opens it.
struct DungeonKeyBucketResolver {
  static const std::string& Resolve(const Config::DungeonModeRow& mode) { return mode.ModeType; }
};

}  // namespace Quillora::Dungeon::Persistence
