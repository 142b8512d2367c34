#pragma once

#include <functional>

namespace engine {

// Registers how to clear something static, so that the next test finds the process as if it had just begun
// (ResetProcessState). Later registrations are cleared first.
struct ProcessState {
  explicit ProcessState(std::function<void()> reset);
  static void ResetAll();
};

}  // namespace engine
