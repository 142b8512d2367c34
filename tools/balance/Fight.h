#pragma once

#include <vector>

#include "balance/Fighter.h"
#include "engine/base/Random.h"

namespace Quillora {
struct ConfigEnemyRecord;
}

namespace Quillora::Balance {

// A group of the same enemy in a room.
struct EnemyGroup {
  const ConfigEnemyRecord* Enemy = nullptr;
  std::vector<int> Slots;
  double HpScale = 1;
  double AttackScale = 1;
};
using Room = std::vector<EnemyGroup>;

struct FightResult {
  bool IsWon = false;
  double Seconds = 0;
  int ClearedRooms = 0;
};

// The wizard's way through the rooms of a stage. Much simpler than the battle itself, but with its distances,
// speeds, cool-downs and damage, so that it takes about as long and ends the same way.
FightResult RunStage(const Fighter& wizard, const std::vector<Room>& rooms, engine::RandomGenerator& random);

}  // namespace Quillora::Balance
