#pragma once

#include <string>
#include <vector>

#include "engine/describe/Describe.h"
#include "game/Runtime/Dungeon/DungeonConfigRepository.h"

// A run: what was started, how it ended and what it pays.

namespace Quillora::Dungeon::Integration {
class ICombatSystem;
}

namespace Quillora::Dungeon::Rewards {

struct RewardGrant {
  std::string ItemId;  // "gold", "essence" or an egg
  int Amount = 0;

  bool IsEgg() const;
};

}  // namespace Quillora::Dungeon::Rewards

namespace Quillora::Dungeon::Core {

enum class DungeonEndReason {
  None,
  Completed,  // every wave was cleared
  TimeUp,     // nothing ends a run with it yet
  PlayerDefeated,
  ManualExit,
  InvalidConfig  // there was nobody to fight
};

// Only a success pays, counts as progress and costs keys.
constexpr bool IsSuccess(DungeonEndReason reason) {
  return reason == DungeonEndReason::Completed || reason == DungeonEndReason::TimeUp;
}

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
