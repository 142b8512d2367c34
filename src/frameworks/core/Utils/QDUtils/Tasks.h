#pragma once

#include <vector>

#include "engine/base/Callback.h"
#include "engine/time/Task.h"

namespace Orvo::QDUtils {

// Ends with the last of the tasks, or with the first error. Until then the callback is told every tenth of a
// second, for progress bars.
engine::Task<> WhenAllEx(std::vector<engine::Task<>> tasks,
                         engine::Callback<void(const std::vector<engine::Task<>>&)> reportProgressAction);

}  // namespace Orvo::QDUtils
