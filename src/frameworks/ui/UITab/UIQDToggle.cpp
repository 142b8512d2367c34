/*
 * Names the object in the error logged when a toggle wakes without a group.
 */
#include "frameworks/ui/UITab/UIQDToggle.h"

#include "engine/base/Log.h"

namespace Orvo::UI {

DESCRIBE(UIQDToggle) {
  BASE(Utils::QDToggle);
}

void UIQDToggle::LogMissingGroup() const {
  engine::Log::Error("qd toggle group null " + Name(), this);
}

}  // namespace Orvo::UI
