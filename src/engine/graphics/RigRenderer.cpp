/*
 * Drives a RigPlayer through the component's life: waking hands it the rig and skin, each enabling
 * starts the start clip, updates move it on unless paused, and bounds and drawing go through the
 * owner's matrix.
 */
#include "engine/graphics/RigRenderer.h"

#include "engine/graphics/DrawList.h"
#include "engine/time/Time.h"

namespace engine {

DESCRIBE(RigRenderer) {
  BASE(Renderer);
  FIELDS(_rig, _skin, _startClip, _unscaledTime);
}

void RigRenderer::OnWake() {
  if (!_rig) return;
  _player.SetRig(_rig);
  _player.SetSkins({_skin});
}

void RigRenderer::OnEnable() {
  Renderer::OnEnable();
  _player.Play(_startClip);
}

void RigRenderer::OnUpdate() {
  if (!_isPaused) _player.Advance(_unscaledTime ? Time::RealDelta() : Time::Delta());
}

Rect RigRenderer::WorldBounds() const {
  return BoundsOf(_player.Bounds(), Owner()->LocalToWorld());
}

void RigRenderer::Draw(DrawList& list) {
  _player.Draw(list, Owner()->LocalToWorld(), _look);
}

}  // namespace engine
