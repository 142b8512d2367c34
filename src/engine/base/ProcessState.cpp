/*
 * Keeps two separate lists of functions, filled by constructing the structs and run from last to
 * first. Running a list doesn't empty it, so it can be run again.
 */
#include "engine/base/ProcessState.h"

#include <vector>

namespace engine {

namespace {

using Functions = std::vector<std::function<void()>>;

Functions& Resets() {
  // Made on first use, so static objects can register whatever the order of their initialization.
  static Functions resets;
  return resets;
}
Functions& AssetResets() {
  static Functions resets;
  return resets;
}

void RunBackwards(const Functions& functions) {
  for (size_t i = functions.size(); i-- > 0;) functions[i]();
}

}  // namespace

ProcessState::ProcessState(std::function<void()> reset) {
  Resets().push_back(std::move(reset));
}

void ProcessState::ResetAll() {
  RunBackwards(Resets());
}

AssetState::AssetState(std::function<void()> forget) {
  AssetResets().push_back(std::move(forget));
}

void AssetState::ForgetAll() {
  RunBackwards(AssetResets());
}

}  // namespace engine
