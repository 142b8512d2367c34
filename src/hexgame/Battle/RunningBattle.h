#pragma once

#include <optional>

// The battle that the player is in, as it is kept with his data until it is decided. Phones end games in the
// background: at the next start it goes on, or he reads that it was cut off.

namespace Tarnholm {

struct BattleSnapshot;

struct RunningBattle {
  static void Begin(int stage);
  static void Keep(BattleSnapshot snapshot);
  static void Forget();

  // One that an earlier run of the game has left.
  static int CutOffStage();  // 0: there is none
  // Whether it can go on. Ask before each try: one that ends the game time and again can't.
  static bool TryToGoOn();
  // From now on it is this run's. None if it can't go on.
  static std::optional<BattleSnapshot> TakeCutOff();
  static void Drop();  // it can't: only its stage is still known
};

}  // namespace Tarnholm
