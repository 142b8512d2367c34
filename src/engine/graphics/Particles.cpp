/*
 * Simulates and draws short-lived pictures that an emitter throws. Play starts a round and notes
 * its burst as owed; Advance, called once per step, first moves and removes what is in the air,
 * then throws what has come due. Throw maps a particle out of the emitter's space at birth, so
 * Draw and Bounds later work from stored positions alone. ParticleRenderer drives one such system
 * with its object's matrix, and in its case the particles fly in world space.
 */
#include "engine/graphics/Particles.h"

#include <algorithm>
#include <cmath>

#include "engine/graphics/DrawList.h"
#include "engine/time/Time.h"

namespace engine {

DESCRIBE(FloatRange) {
  FIELDS(Min, Max);
}
DESCRIBE(ParticleSettings) {
  FIELDS(Sprite, Burst, PerSecond, Duration, Loop, MaxCount, LifeTime, Speed, Direction, Size, Rotation, Spin,
         Area, Gravity, Drag, StartColor, EndColor, SizeOverLife, UnscaledTime);
}

namespace {
constexpr int MostParticles = 2000;  // whatever the settings say
}

// The counter gives successive systems the seeds 1, 2, 3 and so on, so that two with equal
// settings don't throw the same pattern.
ParticleSystem::ParticleSystem() {
  static uint64_t seed = 0;
  _random.Seed(++seed);
}

void ParticleSystem::Play(const ParticleSettings& settings) {
  _playing = true;
  _time = 0;
  // The burst is thrown by the next Advance, which knows the emitter's place. Particles still in
  // the air from an earlier round stay.
  _owed = static_cast<float>(settings.Burst);
}

void ParticleSystem::Stop(bool clear) {
  _playing = false;
  if (clear) _particles.clear();
}

void ParticleSystem::Advance(const ParticleSettings& settings, float seconds, const Matrix& place) {
  // An exponential makes the slowing independent of the step: two steps of half the length
  // multiply to the same factor as one whole step.
  const float slower = std::exp(-settings.Drag * seconds);
  for (Particle& particle : _particles) {
    particle.Age += seconds;
    particle.Velocity = particle.Velocity * slower - Vector2{0, settings.Gravity * seconds};
    particle.Position += particle.Velocity * seconds;
    particle.Rotation += particle.Spin * seconds;
  }
  // Draw divides Age by Life and relies on this to stay below 1. Written as a negation, the test
  // also removes a particle whose age is not a number.
  std::erase_if(_particles, [](const Particle& particle) { return !(particle.Age < particle.Life); });
  if (!_playing) return;

  const float left = settings.Duration - _time;
  _time += seconds;
  // Counts just the part of the step that lies within the round: with 0.1 seconds left, a step of
  // 0.25 at 20 a second adds 2, not 5.
  _owed += settings.PerSecond * std::clamp(left, 0.0f, seconds);
  // Negative if MaxCount was lowered below what is already flying; the loop then throws nothing.
  const int room = std::clamp(settings.MaxCount, 0, MostParticles) - Count();
  for (int i = std::min(ToInt32(_owed), room); i > 0; --i) Throw(settings, place);
  // The fraction is kept for the next step: 30 a second in steps of 1/60 owes 0.5 each time and so
  // throws one in every second step.
  _owed -= std::floor(_owed);  // particles for which there was no room are never made up for
  if (_time < settings.Duration) return;
  // A Duration of 0 would make fmod return no number. Such a round ends here instead, after its
  // burst has been thrown above.
  if (settings.Loop && settings.Duration > 0) {
    _time = std::fmod(_time, settings.Duration);
    _owed += static_cast<float>(settings.Burst);
  } else {
    _playing = false;
  }
}

void ParticleSystem::Throw(const ParticleSettings& settings, const Matrix& place) {
  Particle particle;
  const Vector2 half = settings.Area / 2;
  particle.Position = place.Apply({_random.Range(-half.x, half.x), _random.Range(-half.y, half.y)});
  const float direction = settings.Direction.Pick(_random) * DegreesToRadians,
              speed = settings.Speed.Pick(_random);
  particle.Velocity = place.Turn(Vector2{std::cos(direction), std::sin(direction)} * speed);
  particle.Life = settings.LifeTime.Pick(_random);
  // The root of the determinant is the mean scale: an emitter scaled by 2 and 8 has 16, which
  // makes particles 4 times as large. Mirroring makes it negative, hence the absolute value.
  particle.Size = settings.Size.Pick(_random) * std::sqrt(std::abs(place.Determinant()));
  particle.Rotation = settings.Rotation.Pick(_random);
  particle.Spin = settings.Spin.Pick(_random);
  // Without a positive life the division in Draw would fail, so such a particle is dropped.
  if (particle.Life > 0) _particles.push_back(particle);
}

void ParticleSystem::Draw(const ParticleSettings& settings, DrawList& list, const Matrix& place,
                          const Look& look) const {
  // The longer side is as long as the particle is large.
  Vector2 shape = settings.Sprite ? settings.Sprite->Size : Vector2{1, 1};
  // A sprite of 2 by 1 becomes 1 by 0.5. The small lower limit keeps a sprite without extent from
  // dividing by zero.
  shape = shape / std::max({shape.x, shape.y, 1e-3f});
  const Rect rect{-shape.x / 2, -shape.y / 2, shape.x, shape.y};
  for (const Particle& particle : _particles) {
    const float part = particle.Age / particle.Life;
    float size = particle.Size;
    if (!settings.SizeOverLife.Keys.empty()) size *= settings.SizeOverLife.Evaluate(part);
    Look own = look;
    own.Tint = look.Tint * Lerp(settings.StartColor, settings.EndColor, part);
    list.Picture(settings.Sprite, rect,
                 place * Matrix::FromTransform(particle.Position, particle.Rotation, {size, size}), own);
  }
}

Rect ParticleSystem::Bounds() const {
  if (_particles.empty()) return {};
  Vector2 low = _particles[0].Position, high = low;
  float largest = 0;
  for (const Particle& particle : _particles) {
    low = {std::min(low.x, particle.Position.x), std::min(low.y, particle.Position.y)};
    high = {std::max(high.x, particle.Position.x), std::max(high.y, particle.Position.y)};
    largest = std::max(largest, particle.Size);
  }
  // Positions are centres. A square of size 1 reaches about 0.71 from its centre however it is
  // turned, so a margin of the whole size covers it.
  return {low.x - largest, low.y - largest, high.x - low.x + 2 * largest, high.y - low.y + 2 * largest};
}

// In the world ---------------------------------------------------------------------------------------------

DESCRIBE(ParticleRenderer) {
  BASE(Renderer);
  FIELDS(Settings, _playOnEnable);
}

void ParticleRenderer::OnEnable() {
  Renderer::OnEnable();
  Stop(true);
  if (_playOnEnable) Play();
}

void ParticleRenderer::OnUpdate() {
  if (!IsAlive() || _isPaused) return;
  _system.Advance(Settings, Settings.UnscaledTime ? Time::RealDelta() : Time::Delta(),
                  Owner()->LocalToWorld());
}

Rect ParticleRenderer::WorldBounds() const {
  return _system.Bounds();
}
void ParticleRenderer::Draw(DrawList& list) {
  // The particles already have world coordinates; the object's matrix would move them a second
  // time.
  _system.Draw(Settings, list, Matrix(), _look);
}

}  // namespace engine
