#pragma once

#include <optional>

// The battle that the player is in, as it is kept with his data until it is decided. Phones end games in the
// background: at the next start it goes on, or he reads that it was cut off.

namespace Tarnholm {

struct BattleSnapshot;

struct RunningBattle {
  static int Stage();  // 0: there is none
  static void Begin(int stage);
  static void Keep(BattleSnapshot snapshot);
  static void Forget();

  // Of one that an earlier run of the game has left: whether it can go on. Asked before each try: one that
  // ends the game again and again can't.
  static bool TryToGoOn();
  // None for any other battle, and if it can't go on.
  static std::optional<BattleSnapshot> TakeCutOff();
  static void Drop();  // only its stage is still known
};

}  // namespace Tarnholm
