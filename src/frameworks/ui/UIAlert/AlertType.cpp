/*
 * Lists AlertType's values for its description; a new value belongs here too.
 */
#include "frameworks/ui/UIAlert/AlertType.h"

namespace Orvo::UI {

DESCRIBE_ENUM(AlertType, Normal, Error)

}  // namespace Orvo::UI
