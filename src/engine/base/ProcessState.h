#pragma once

#include <functional>

namespace engine {

// Registers how to clear something static, so that tests and the next game find the process as if it had just
// begun (ResetProcessState). Later registrations are cleared first.
struct ProcessState {
  explicit ProcessState(std::function<void()> reset);
  static void ResetAll();
};

}  // namespace engine
