/*
 * Starts a timer on enabling that ends in Delete; ForceDelete takes the same way without the wait.
 */
#include "frameworks/core/Utils/ObjectPool/AutoDeleteObject.h"

namespace Orvo {

DESCRIBE(AutoDeleteObject) {
  FIELDS(_timeLife);
}

void AutoDeleteObject::OnEnable() {
  // Disabling it forgets the call.
  if (_timeLife > 0) CallLater(_timeLife, [this] { Delete(); });
}

void AutoDeleteObject::Delete() {
  if (ObjectPool) {
    ObjectPool->Remove(this);
  } else {
    engine::Destroy(Owner());
  }
}

void AutoDeleteObject::ForceDelete() {
  // The pending call goes first, so that it can't run Delete a second time.
  ForgetLaterCalls();
  Delete();
}

}  // namespace Orvo
