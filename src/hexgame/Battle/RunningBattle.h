#pragma once

// The battle that the player is in, as long as it isn't decided. Whoever opens the game again reads there
// that it was cut off.

namespace Tarnholm {

struct RunningBattle {
  static void Begin(int stage);
  static void Forget();
  static int Stage();  // 0: there is none
};

}  // namespace Tarnholm
