/*
 * Scales a fill to the ratio of hit points, lets a second part trail behind it and pulses the bar
 * when little is left. Set stores the ratio; UpdateDt then moves the trail and the pulse and
 * counts down to hiding.
 */
#include "TDFramework/Units/HealthBar.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Math.h"

namespace TD {

DESCRIBE(HealthBar) {
  FIELDS(_tranScale, _lost, _low, _lowPart, _shownBelow, _autoHideDur);
}

static void SetWidth(engine::SceneObject& part, float ratio) {
  engine::Vector3 scale = part.LocalScale();
  part.SetLocalScale({ratio, scale.y, scale.z});
}

void HealthBar::Set(double cur, double max) {
  float ratio = max > 0 ? static_cast<float>(cur) / static_cast<float>(max) : 0;
  if (ratio <= 0 || ratio > _shownBelow) {
    SetVisible(false);
    _timer = 0;
    return;
  }
  SetVisible(true);
  // With a duration of 0 the countdown in UpdateDt never starts, so the bar stays.
  _timer = _autoHideDur;
  _ratio = ratio;
  if (_tranScale) SetWidth(*_tranScale, ratio);
  Follow(0);
  Warn(0);
}

void HealthBar::Follow(float dt) {
  if (!_lost) return;
  constexpr float PartPerSecond = 0.5f;
  // Shrinks by half a bar per second: from 1 towards 0.4, a step of 0.1 s gives 0.95. After
  // healing, max lifts it to the fill at once.
  SetWidth(*_lost, std::max(_ratio, _lost->LocalScale().x - PartPerSecond * dt));
}

void HealthBar::Warn(float dt) {
  if (!_low) return;
  bool isLow = _ratio < _lowPart;
  _low->SetActive(isLow);
  _beat = isLow ? _beat + dt : 0;
  constexpr float BeatsPerSecond = 1.6f;
  Owner()->SetLocalScale(1 + 0.12f * std::abs(std::sin(engine::Pi * BeatsPerSecond * _beat)));
}

void HealthBar::UpdateDt(float dt) {
  Follow(dt);
  Warn(dt);
  if (_timer <= 0) return;
  _timer -= dt;
  if (_timer <= 0) SetVisible(false);
}

}  // namespace TD
