#pragma once

#include <string>
#include <vector>

#include "game/Runtime/Dungeon/Core/DungeonEndReason.h"
#include "game/Runtime/Dungeon/Rewards/RewardGrant.h"

namespace Quillora::Dungeon::Core {

// How a run or a sweep ended, and what it pays.
struct DungeonRunResult {
  std::string ModeId, ModeType;  // the same text
  DungeonEndReason EndReason = DungeonEndReason::None;
  bool IsSuccess = false;
  float ElapsedSeconds = 0;
  int SelectedChapter = 1, SelectedStage = 1;
  int ChapterReached = 0, StageReached = 0;
  int WaveReached = 0;  // the last one cleared
  int KillCount = 0;
  int Seed = 0;
  std::string PendingKeyBucketId;  // keys that the claim costs
  int PendingKeyAmount = 0;
  std::vector<Rewards::RewardGrant> Rewards;
};

}  // namespace Quillora::Dungeon::Core
