#include "engine/base/ProcessState.h"

#include <vector>

namespace engine {

namespace {

std::vector<std::function<void()>>& Resets() {
  static std::vector<std::function<void()>> resets;
  return resets;
}

}  // namespace

ProcessState::ProcessState(std::function<void()> reset) {
  Resets().push_back(std::move(reset));
}

void ProcessState::ResetAll() {
  for (size_t i = Resets().size(); i-- > 0;) Resets()[i]();
}

}  // namespace engine
