#pragma once

#include <vector>

#include "frameworks/core/LocalPlayerData/Models/LocalBaseModel.h"

namespace Quillora {

struct VelmoraDungeonKeyEntry {
  std::string BucketId;  // in any letter case
  int Keys = 0;
  DESCRIBED(VelmoraDungeonKeyEntry)
};

struct VelmoraDungeonProgressEntry {
  std::string ModeId;                 // in any letter case
  int64_t LastCompletedUtcTicks = 0;  // 0: never
  int LastCompletedStage = 0;         // counted through all chapters
  DESCRIBED(VelmoraDungeonProgressEntry)
};

// Dungeon keys and progress: one entry a key bucket, one a mode. Saved under "QL_Dungeon".
struct VelmoraDungeonModel : Orvo::LocalBaseModel {
  int LastRefreshDateKey = 0;  // the UTC day of the last daily keys, as 20260131
  std::vector<VelmoraDungeonKeyEntry> KeyEntries;
  std::vector<VelmoraDungeonProgressEntry> ProgressEntries;
  DESCRIBED(VelmoraDungeonModel)

  void Normalize();
};

}  // namespace Quillora
