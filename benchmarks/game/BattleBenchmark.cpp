/*
 * Times whole frames of the real game in a heavy fight without a window. A driver script sets the
 * seed, the spells and the pets, then the benchmark spawns its own enemies and leaves the timing
 * to MeasureFrames.
 */
#include "../GameFrame.h"
#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Units/Unit.h"
#include "engine/app/Driver.h"
#include "game/Runtime/Battle/VelmoraBattleManager.h"
#include "game/Runtime/Systems/VelmoraPrototypeGame.h"

namespace Quillora {
namespace {

// The wizard with the eight best spells and three pets against a horde that never falls.
//
// The target: under 3 ms of one core.
void FullFight(benchmark::State& state) {
  engine::Application application({.WindowSize = ScreenSize, .Headless = true});
  application.LoadScene("game");
  engine::Driver driver(application);
  driver.Run(
      "seed 1; equip Fire_10a 100; equip Lightning_10a 100; equip Ice_10a 100; equip Wind_10a 100; equip "
      "Earth_10a 100;"
      "equip Arcane_10a 100; equip Light_10a 100; equip Dark_10a 100; pet FireSpirit_M; pet WaterSpirit_U; "
      "pet WindSpirit_L");
  VelmoraBattleManager& battle = *VelmoraPrototypeGame::Instance()->BattleManager();
  battle.EnterExternalCombatMode();
  const char* kinds[] = {"Slime", "Imp_Variant", "Salamander", "Snowman", "Yeti", "Wisp"};
  for (int i = 0; i < state.range(0); ++i) {
    // The six kinds take turns, and the last argument runs from 1 to 12 and starts over: enemy 13
    // is an Imp_Variant with 2.
    TD::Unit* enemy = battle.SpawnExternalEncounterEnemy(kinds[i % 6], "", 1e6f, 0, i % 12 + 1);
    enemy->IsKnockbackImmune = true;
  }
  // Lets the fight get going before MeasureFrames runs its own 60 untimed frames.
  driver.Wait(10);
  MeasureFrames(state);
  state.counters["fighters"] = static_cast<double>(TD::TDObjectManager::Instance()->ObjectCount());
}
// 1200 frames of 1/60 s are 20 seconds of play.
BENCHMARK(FullFight)->Arg(12)->Arg(30)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(1200);

}  // namespace
}  // namespace Quillora
