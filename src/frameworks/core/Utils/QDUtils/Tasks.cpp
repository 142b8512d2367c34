/*
 * Races the joined tasks against a fresh tenth-of-a-second wait and reports after each round that
 * leaves them unfinished.
 */
#include "frameworks/core/Utils/QDUtils/Tasks.h"

namespace Orvo::QDUtils {

namespace {
engine::Task<> WaitATenth() {
  co_await engine::Delay(0.1f);
}
}  // namespace

engine::Task<> WhenAllEx(std::vector<engine::Task<>> tasks,
                         engine::Callback<void(const std::vector<engine::Task<>>&)> reportProgressAction) {
  engine::Task<> all = engine::WhenAll(tasks);
  while (true) {
    co_await engine::WhenAny({all, WaitATenth()});
    if (all.IsDone()) break;
    reportProgressAction(tasks);
  }
  // Already done here; awaiting it passes a task's error to the caller.
  co_await all;
}

}  // namespace Orvo::QDUtils
