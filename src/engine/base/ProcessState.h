#pragma once

#include <functional>

namespace engine {

// Registers how to clear something static, so that the next test finds the process as if it had just begun
// (ResetProcessState). Later registrations are cleared first.
struct ProcessState {
  explicit ProcessState(std::function<void()> reset);
  static void ResetAll();
};

// Registers how to forget what was read from assets. It outlasts a reset, so that all but the first start are
// quick, and goes when other assets take their place.
struct AssetState {
  explicit AssetState(std::function<void()> forget);
  static void ForgetAll();
};

}  // namespace engine
