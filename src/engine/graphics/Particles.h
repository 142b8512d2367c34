#pragma once

#include "engine/base/Random.h"
#include "engine/graphics/Renderer.h"
#include "engine/graphics/Sprite.h"
#include "engine/tween/Ease.h"

namespace engine {

struct FloatRange {
  float Min = 0, Max = 0;
  float Pick(RandomGenerator& random) const { return random.Range(Min, Max); }
  DESCRIBED(FloatRange)
};

// How a fountain of small pictures looks. Lengths are world units, or design pixels in the UI.
struct ParticleSettings {
  const engine::Sprite* Sprite = nullptr;
  int Burst = 0;        // at the start of each round
  float PerSecond = 0;  // while it plays
  float Duration = 1;   // of one round
  bool Loop = false;
  int MaxCount = 100;
  FloatRange LifeTime{0.5f, 1};
  FloatRange Speed{1, 2}, Direction{0, 360}, Size{0.2f, 0.3f}, Rotation{0, 0};
  FloatRange Spin{0, 0};  // degrees a second
  Vector2 Area;           // the rectangle in which they begin, around the centre
  float Gravity = 0;      // downwards
  float Drag = 0;         // speed is multiplied by exp(-Drag * seconds)
  Color StartColor, EndColor{1, 1, 1, 0};
  Curve SizeOverLife;  // without keys: constant
  bool UnscaledTime = false;
  DESCRIBED(ParticleSettings)
};

// The flying pictures themselves, for the world's and the UI's component. It has a random generator of its
// own, so that effects never change what happens in the game.
class ParticleSystem {
public:
  ParticleSystem();

  void Play(const ParticleSettings& settings);
  void Stop(bool clear = false);  // no new ones; those in the air finish
  bool IsAlive() const { return _playing || !_particles.empty(); }
  int Count() const { return static_cast<int>(_particles.size()); }
  // `place` maps the emitter's space to the one in which particles fly.
  void Advance(const ParticleSettings& settings, float seconds, const Matrix& place);
  // `place` maps the space in which particles fly to the list's.
  void Draw(const ParticleSettings& settings, DrawList& list, const Matrix& place, const Look& look) const;
  Rect Bounds() const;

private:
  struct Particle {
    Vector2 Position, Velocity;
    float Age = 0, Life = 1, Size = 1, Rotation = 0, Spin = 0;
  };
  void Throw(const ParticleSettings& settings, const Matrix& place);

  std::vector<Particle> _particles;
  float _time = 0, _owed = 0;
  bool _playing = false;
  RandomGenerator _random;
};

// Particles in the world; they stay where they were thrown when the object moves on.
class ParticleRenderer : public Renderer {
  COMPONENT(ParticleRenderer)
public:
  ParticleSettings Settings;

  void Play() { _system.Play(Settings); }
  void Stop(bool clear = false) { _system.Stop(clear); }
  bool IsAlive() const { return _system.IsAlive(); }
  void SetPaused(bool isPaused) { _isPaused = isPaused; }  // they hang in the air

  Rect WorldBounds() const override;
  void Draw(DrawList& list) override;

protected:
  void OnEnable() override;  // always afresh
  void OnUpdate() override;

private:
  bool _playOnEnable = true;
  bool _isPaused = false;
  ParticleSystem _system;
};

}  // namespace engine
