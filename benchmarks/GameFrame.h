#pragma once

#include <benchmark/benchmark.h>

#include <ctime>

#include "engine/app/Application.h"
#include "engine/graphics/Screen.h"
#include "engine/inner/Composer.h"
#include "engine/inner/DrawData.h"
#include "engine/scene/World.h"

inline constexpr engine::Vector2 ScreenSize{1080, 1920};

inline double ThreadSeconds() {
  timespec time;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

// All that a frame does up to the point where its vertices go to the graphics driver.
inline void Frame(engine::DrawList& list) {
  using namespace engine;
  Application::Advance(1.0 / 60);
  ComposeFrame(list, ScreenSize);
  World::RunDestruction();
}

// Measures whole frames of the scene that runs, in milliseconds of one core.
inline void MeasureFrames(benchmark::State& state) {
  engine::DrawList list(engine::Screen::GetAtlas());
  for (int i = 0; i < 60; ++i) Frame(list);
  for (auto _ : state) {
    double start = ThreadSeconds();
    Frame(list);
    state.SetIterationTime(ThreadSeconds() - start);
  }
  state.counters["quads"] = list.GetParts().QuadCount;
  state.counters["draw calls"] = static_cast<double>(list.GetParts().Batches.size());
}
