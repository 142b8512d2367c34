/*
 * Turns one ranged attack into single shots. Each pattern reads the weapon's ranged data and its
 * radar, works out a start, a direction and a target position for each shot, and hands them to
 * Weapon::RangedShootOne. The small helpers supply fallbacks for a weapon that has no radar or no
 * shoot point, so the patterns need not check for either.
 */
#include "TDFramework/Weapons/WeaponShooting.h"

#include <algorithm>
#include <cmath>

#include "TDFramework/Radars/Radar.h"
#include "TDFramework/Units/Unit.h"
#include "engine/base/Random.h"

namespace TD {

using engine::Vector2;

DESCRIBE(WeaponShootPoint) {
  FIELDS(_weapon);
}
DESCRIBE(WeaponTransformShootPoint) {
  BASE(WeaponShootPoint);
  FIELDS(_shootPoint);
}

namespace {

// The empty list is static because a reference to it is returned and must outlive the call.
const std::vector<engine::Ref<Unit>>& TargetsOf(const Weapon& weapon) {
  static const std::vector<engine::Ref<Unit>> none;
  return weapon.Radar() ? weapon.Radar()->LstTarget() : none;
}

float RangeOf(const Weapon& weapon) {
  return weapon.Radar() ? weapon.Radar()->Range() : 0;
}

Vector2 StartOf(const Weapon& weapon, Unit* target) {
  return weapon.ShootPoint() ? weapon.ShootPoint()->GetPoint(target) : weapon.Owner()->Position().XY();
}

// Takes the front for nearest and the back for furthest, so it relies on the radar's list running
// from near to far.
Unit* Choose(const std::vector<engine::Ref<Unit>>& targets, FindTargetStrategy strategy) {
  if (targets.empty()) return nullptr;
  switch (strategy) {
    case FindTargetStrategy::Furthest:
      return targets.back();
    case FindTargetStrategy::Random:
      return targets[static_cast<size_t>(engine::Random::Range(0, static_cast<int>(targets.size())))];
    default:
      return targets.front();
  }
}

void ShootAt(Weapon& weapon, Unit* target) {
  if (!target) return;
  FlyTargetParam param;
  param.Target = target;
  param.StartPos = StartOf(weapon, target);
  param.TargetPos = target->GetPosition();
  param.Direction = (param.TargetPos - param.StartPos).Normalized();
  weapon.RangedShootOne(param);
}

}  // namespace

engine::Vector2 WeaponTransformShootPoint::GetPoint(Unit* target) const {
  return (_shootPoint ? _shootPoint.Get() : Owner())->Position().XY();
}

void WeaponMultiShootUtil::ShootMultiTarget(Weapon& weapon, FindTargetStrategy strategy) {
  const std::vector<engine::Ref<Unit>>& targets = TargetsOf(weapon);
  int number = weapon.Data().RangedData.ProjectileNumber;
  if (strategy == FindTargetStrategy::Random) {
    // Draws anew for each shot, so one target can be hit by several, and all shots leave even if
    // there is a single target.
    for (int k = 0; k < number; ++k) ShootAt(weapon, Choose(targets, strategy));
    return;
  }
  // A negative number is raised to 0 before the cast, which would otherwise make it huge.
  size_t count = std::min(targets.size(), static_cast<size_t>(std::max(number, 0)));
  // The list is held by reference, so its size is checked again in case a shot changes it.
  for (size_t k = 0; k < count && k < targets.size(); ++k) {
    ShootAt(weapon, strategy == FindTargetStrategy::Furthest ? targets[targets.size() - 1 - k] : targets[k]);
  }
}

void WeaponMultiShootUtil::ShootCone(Weapon& weapon, FindTargetStrategy strategy) {
  Vector2 start = StartOf(weapon, nullptr);
  Unit* target = Choose(TargetsOf(weapon), strategy);
  Vector2 aim = target ? target->GetPosition() : start + weapon.Owner()->RightAxis() * RangeOf(weapon);
  Vector2 way = (aim - start).Normalized();
  float baseAngle = std::atan2(way.y, way.x) / engine::DegreesToRadians;
  float distance = Vector2::Distance(start, aim);

  const WeaponRangedData& ranged = weapon.Data().RangedData;
  int number = ranged.ProjectileNumber;
  // The spread is shared among the gaps between shots: 3 shots over 30 degrees have 2 gaps of 15
  // and leave at -15, 0 and +15 degrees from the aim. A single shot has no gap, and the check
  // avoids dividing by 0.
  float step = number > 1 ? ranged.ConeSpreadAngle / static_cast<float>(number - 1) : 0;
  for (int k = 0; k < number; ++k) {
    float angle = (baseAngle + step * static_cast<float>(k - number / 2)) * engine::DegreesToRadians;
    FlyTargetParam param;
    param.Target = target;
    param.StartPos = start;
    param.Direction = Vector2{std::cos(angle), std::sin(angle)}.Normalized();
    // Each shot ends as far from the start as the aim is, so the end points lie on an arc.
    param.TargetPos = start + param.Direction * distance;
    weapon.RangedShootOne(param);
  }
}

void WeaponMultiShootUtil::ShootRain(Weapon& weapon) {
  constexpr Vector2 Fall{0.4472136f, -0.8944272f};  // along (1, -2)
  const WeaponRangedData& ranged = weapon.Data().RangedData;
  Vector2 centre = StartOf(weapon, nullptr);
  for (int k = 0; k < ranged.ProjectileNumber; ++k) {
    float angle = engine::Random::Value() * 2 * engine::Pi;
    // The sum of two, folded back, spreads the points evenly over the disc.
    float radius = engine::Random::Value();
    radius += engine::Random::Value();
    // For example, 0.7 + 0.6 = 1.3 becomes 0.7.
    if (radius > 1) radius = 2 - radius;

    FlyTargetParam param;
    param.TargetPos = centre + Vector2{std::cos(angle), std::sin(angle)} * (radius * RangeOf(weapon) * 0.5f);
    param.Direction = Fall;
    // Goes back from the landing point against the fall. RainHeight is measured along the slanted
    // way: 5 puts the start about 2.24 to the left and 4.47 up.
    param.StartPos = param.TargetPos - Fall * ranged.RainHeight;
    weapon.RangedShootOne(param);
  }
}

}  // namespace TD
