/*
 * Waits until the rig's player reports a completed animation, then loops "idle"; without a rig it
 * does nothing.
 */
#include "game/Runtime/Battle/Looks/StartThenIdle.h"

#include "engine/graphics/Rig.h"

namespace Quillora {

DESCRIBE(StartThenIdle) {}

void StartThenIdle::OnWake() {
  if (auto* rig = GetComponent<engine::RigRenderer>()) {
    rig->Player().OnComplete.Add(this, &StartThenIdle::PlayIdle);
  }
}

void StartThenIdle::PlayIdle() {
  GetComponent<engine::RigRenderer>()->Play("idle", true);
}

}  // namespace Quillora
