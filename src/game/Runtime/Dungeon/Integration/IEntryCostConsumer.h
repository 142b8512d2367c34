#pragma once

#include <string>

#include "game/Runtime/Dungeon/Config/DungeonRows.h"

namespace Quillora::Dungeon::Integration {

// Takes what it costs to enter, other than dungeon keys.
class IEntryCostConsumer {
public:
  virtual ~IEntryCostConsumer() = default;
  // All of it, or nothing and a reason that the player can read.
  virtual bool TryConsume(const Config::EntryCostRow& entryCost, std::string& failReason) = 0;
};

}  // namespace Quillora::Dungeon::Integration
