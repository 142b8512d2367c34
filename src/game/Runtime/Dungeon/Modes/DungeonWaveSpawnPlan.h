#pragma once

#include <string>
#include <vector>

namespace Quillora::Dungeon::Modes {

// One kind of enemy in a wave.
struct DungeonWaveSpawnEntry {
  std::string EnemyId;
  float Hp = 1;  // these multiply what it has
  float Atk = 1;
  std::vector<int> SpawnSlots;  // one enemy at each
};

// A wave as it is played.
struct DungeonWaveSpawnPlan {
  int DisplayWave = 1;  // also the room in which it waits
  int SourceChapter = 1, SourceStage = 1, SourceWave = 1;
  std::vector<DungeonWaveSpawnEntry> SpawnEntries;
};

}  // namespace Quillora::Dungeon::Modes
