#pragma once

#include <functional>

namespace engine {

// Registers a function that clears static state, so that each test begins like a fresh process
// (ResetProcessState). The latest registered runs first.
struct ProcessState {
  explicit ProcessState(std::function<void()> reset);
  static void ResetAll();
};

// Registers a function that forgets what was read from assets. ResetProcessState leaves that alone, which
// makes later tests start quickly; only a change of the assets folder calls it.
struct AssetState {
  explicit AssetState(std::function<void()> forget);
  static void ForgetAll();
};

}  // namespace engine
