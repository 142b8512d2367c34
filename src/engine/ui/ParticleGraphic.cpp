#include "engine/ui/ParticleGraphic.h"

#include "engine/graphics/DrawList.h"
#include "engine/time/Time.h"
#include "engine/ui/Graphic.h"

namespace engine {

DESCRIBE(ParticleGraphic) {
  BASE(Graphic);
  FIELDS(Settings, _playOnEnable);
}

void ParticleGraphic::OnEnable() {
  Stop(true);  // nothing hangs in the air from the last time
  if (_playOnEnable) Play();
}

// They fly in the object's own space: what moves on a screen takes its sparks along.
void ParticleGraphic::OnUpdate() {
  if (IsAlive())
    _system.Advance(Settings, Settings.UnscaledTime ? Time::RealDelta() : Time::Delta(), Matrix());
}

void ParticleGraphic::Draw(DrawList& list, const Look& look) {
  if (IsAlive()) _system.Draw(Settings, list, Owner()->LocalToWorld(), look);
}

}  // namespace engine
