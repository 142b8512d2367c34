/*
 * Loops "idle" when the rig completes a clip.
 */
#include "TDFramework/Looks/StartThenIdle.h"

#include "engine/graphics/RigRenderer.h"

namespace TD {

DESCRIBE(StartThenIdle) {}

void StartThenIdle::OnWake() {
  if (auto* rig = GetComponent<engine::RigRenderer>()) {
    rig->Player().OnComplete.Add(this, &StartThenIdle::PlayIdle);
  }
}

void StartThenIdle::PlayIdle() {
  // Needs no check for a rig: only the rig's own signal leads here.
  GetComponent<engine::RigRenderer>()->Play("idle", true);
}

}  // namespace TD
