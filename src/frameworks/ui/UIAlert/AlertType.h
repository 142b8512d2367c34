/*
 * Tells ordinary alerts from errors, which differ in text colour.
 */
#pragma once

#include "engine/describe/Describe.h"

namespace Orvo::UI {

enum class AlertType { Normal, Error };
DESCRIBED_ENUM(AlertType)

}  // namespace Orvo::UI
