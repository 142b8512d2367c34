/*
 * Describes the visibility states in the order of their declaration.
 */
#include "frameworks/ui/UIAnimation/VisibilityState.h"

namespace Orvo::UI {

DESCRIBE_ENUM(VisibilityState, Showing, Shown, Hiding, Hidden)

}  // namespace Orvo::UI
