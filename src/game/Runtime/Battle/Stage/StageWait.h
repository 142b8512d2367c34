#pragma once

#include <algorithm>

namespace Quillora {

// A moment in which the battle waits for what comes next. There is one at a time.
struct StageWait {
  enum class For { Nothing, Defeat, StageClear, StageTransition };

  For What = For::Nothing;
  float Remain = 0;  // seconds
  // The stage that follows.
  int Chapter = 1, Stage = 1;
  bool IsDeathReturn = false;

  bool IsRunning() const { return What != For::Nothing; }
  // True once the time is up.
  bool Advance(float seconds) {
    Remain -= std::max(seconds, 0.0f);
    return Remain <= 0;
  }
};

}  // namespace Quillora
