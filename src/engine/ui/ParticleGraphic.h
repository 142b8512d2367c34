/*
 * Shows a particle system as a UI graphic: it hands its Settings to the system it owns for
 * playing, advancing and drawing, and skips the last two while nothing is alive.
 */
#pragma once

#include "engine/graphics/Particles.h"
#include "engine/ui/Graphic.h"
#include "engine/graphics/DrawData.h"

namespace engine {

class ParticleGraphic : public Graphic {
  COMPONENT(ParticleGraphic)
public:
  ParticleSettings Settings;
  void Play() { _system.Play(Settings); }
  void Stop(bool clear = false) { _system.Stop(clear); }
  bool IsAlive() const { return _system.IsAlive(); }
  void Draw(DrawList& list, const Look& look) override;

protected:
  void OnEnable() override;
  void OnUpdate() override;

private:
  bool _playOnEnable = false;
  ParticleSystem _system;
};

}  // namespace engine
