#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include <algorithm>
#include <ctime>

#include "engine/app/Application.h"
#include "engine/app/Driver.h"
#include "engine/graphics/Screen.h"

namespace {

constexpr double Frame = 1.0 / 60, Start = 10;

double ThreadSeconds() {
  timespec time;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

// Ten minutes of the simple player, drawn off-screen, as scripts and CI run it.
//
// The target: no frame after the first ten seconds takes longer than 20 ms; the longest are told.
void TenMinutes(benchmark::State& state) {
  for (auto _ : state) {
    engine::Application application({.WindowSize = {1080, 1920}, .Headless = true});
    application.LoadScene("game");
    engine::Driver(application).Run("seed 4; player");
    std::vector<std::pair<double, double>> frames;  // milliseconds and when
    for (double now = 0; now < 600; now += Frame) {
      double began = ThreadSeconds();
      application.Step(Frame);
      if (now > Start) frames.emplace_back(1000 * (ThreadSeconds() - began), now);
    }
    std::partial_sort(frames.begin(), frames.begin() + 5, frames.end(), std::greater<>());
    std::string longest;
    for (int i = 0; i < 5; ++i) {
      auto [cost, when] = frames[static_cast<std::size_t>(i)];
      longest += fmt::format("{:.1f} ms at {:.1f} s  ", cost, when);
    }
    state.SetLabel(longest);
    state.counters["atlas pages"] = engine::Screen::LastFrame().AtlasPages;
  }
}
BENCHMARK(TenMinutes)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
