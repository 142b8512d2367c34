#pragma once

#include <functional>

namespace engine {

// Registers a function that clears static state, so that each test begins like a fresh process
// (ResetProcessState). The latest registered runs first.
struct ProcessState {
  explicit ProcessState(std::function<void()> reset);
  static void ResetAll();
};

// Registers a function that forgets what was read from assets. It is called when other assets take their
// place, but not by ResetProcessState, so that later tests start quickly.
struct AssetState {
  explicit AssetState(std::function<void()> forget);
  static void ForgetAll();
};

}  // namespace engine
