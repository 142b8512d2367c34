/*
 * Sends the camera to the target's position plus Offset at every update, without smoothing. A null
 * target switches the component off, another one switches it on again.
 */
#include "frameworks/ui/Touch/SorvaniLockCameraFollowTransform.h"

namespace Orvo::UI {

DESCRIBE(SorvaniLockCameraFollowTransform) {
  FIELDS(PanZoom, _target, Offset);
}

void SorvaniLockCameraFollowTransform::SetTarget(engine::SceneObject* target) {
  _target = target;
  SetEnabled(target != nullptr);
}

void SorvaniLockCameraFollowTransform::OnUpdate() {
  if (_target && PanZoom) PanZoom->FlyTo(_target->Position() + Offset, false);
}

}  // namespace Orvo::UI
