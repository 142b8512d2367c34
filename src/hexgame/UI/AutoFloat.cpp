/*
 * Swings an interface element about the position and rotation that OnStart finds. OnUpdate
 * computes both from those start values and the clock, so no error adds up, but a position set by
 * others meanwhile is overwritten.
 */
#include "hexgame/UI/AutoFloat.h"

#include <cmath>

#include "engine/base/Random.h"
#include "engine/time/Time.h"

namespace Tarnholm {

DESCRIBE(AutoFloat) {
  FIELDS(amplitude, speed, useXAxis, enableRotation, rotationAmplitude, rotationSpeed, randomOffset);
}

void AutoFloat::OnStart() {
  _startAnchoredPos = GetRect()->AnchoredPosition();
  _startRotation = Owner()->LocalRotation();
  if (randomOffset) _offset = engine::Random::Range(0.0f, 1.0f);
}

void AutoFloat::OnUpdate() {
  const auto time = static_cast<float>(engine::Time::Now()) + _offset;
  // A full swing takes 2 pi / speed: about 6.28 at speed 1.
  const float way = amplitude * std::sin(time * speed);
  GetRect()->SetAnchoredPosition(_startAnchoredPos +
                                 (useXAxis ? engine::Vector2{way, 0} : engine::Vector2{0, way}));
  if (enableRotation) {
    Owner()->SetLocalRotation(_startRotation + rotationAmplitude * std::sin(time * rotationSpeed));
  }
}

}  // namespace Tarnholm
