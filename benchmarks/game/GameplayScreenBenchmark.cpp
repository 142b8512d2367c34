#include <benchmark/benchmark.h>

#include "engine/app/Application.h"
#include "engine/scene/World.h"
#include "game/Runtime/Systems/VelmoraPrototypeGame.h"

using namespace engine;
using Quillora::VelmoraPrototypeGame;

namespace {

// What it costs to look at everything on the main screen again where nothing has changed: the difference
// between the two, whose only work it is. Each game state change of a frame is told 10 times.
void LateUpdates(benchmark::State& state) {
  const bool tellsChanges = state.range(0);
  Application application({.Headless = true, .Draws = false});
  application.LoadScene("game");
  application.StepFor(3);
  VelmoraPrototypeGame& game = *VelmoraPrototypeGame::Instance();
  for (const char* spell :
       {"Fire_1a", "Lightning_1a", "Ice_1a", "Wind_1a", "Earth_1a", "Arcane_1a", "Light_1a", "Dark_1a"}) {
    game.Inventory()->ApplyCraftResult({true, false,
                                        game.Inventory()->ResolveSlotIndexBySpellIdForSetup(spell),
                                        game.Inventory()->CreateVelmoraForSetup(spell, 5), nullptr});
  }
  application.StepFor(1);
  for (auto _ : state) {
    for (int i = 0; tellsChanges && i < 10; ++i) game.OnStateChanged();
    World::RunLateUpdates();
  }
}
BENCHMARK(LateUpdates)->ArgName("changes")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

}  // namespace
