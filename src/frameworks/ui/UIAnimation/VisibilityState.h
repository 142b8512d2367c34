/*
 * Names the stages an element passes through as it comes and goes.
 */
#pragma once

#include "engine/describe/Describe.h"

namespace Orvo::UI {

enum class VisibilityState { Showing, Shown, Hiding, Hidden };
DESCRIBED_ENUM(VisibilityState)

}  // namespace Orvo::UI
