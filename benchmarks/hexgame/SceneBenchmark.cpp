#include "../GameFrame.h"
#include "engine/graphics/Sprite.h"

namespace Tarnholm {
namespace {

[[gnu::noinline]] double TimeOf(void (*work)()) {
  const double start = ThreadSeconds();
  work();
  return ThreadSeconds() - start;
}
void BuildScene() {
  engine::Application::Current()->LoadScene("scene_gameplay");
}
void StartBattle() {
  engine::Application::Advance(1.0 / 60);
}

// The first battle after the map: its scene is built, and its first frame puts everything on the board. All
// pictures are known by then, as in a browser.
void FirstBattle(benchmark::State& state) {
  double building = 0, starting = 0;
  for (auto _ : state) {
    engine::Application application(
        {.Game = "hexgame", .WindowSize = ScreenSize, .Headless = true, .Draws = false});
    application.LoadScene("scene_main");
    application.StepFor(0.1);
    engine::Sprite::WithPrefix("");
    const double built = TimeOf(&BuildScene), started = TimeOf(&StartBattle);
    state.SetIterationTime(built + started);
    building += 1000 * built;
    starting += 1000 * started;
  }
  state.counters["build ms"] = {building, benchmark::Counter::kAvgIterations};
  state.counters["start ms"] = {starting, benchmark::Counter::kAvgIterations};
}
BENCHMARK(FirstBattle)->Unit(benchmark::kMillisecond)->UseManualTime();

}  // namespace
}  // namespace Tarnholm
