#pragma once

#include <optional>

#include "TDFramework/Projectiles/ProjectileFly.h"
#include "TDFramework/Units/UnitStat.h"

namespace TD {

class Unit;
class Weapon;
class Projectile;
class Explosion;
class DOT;
class Buff;
class Knockback;
class Stun;
struct DealDamageRuntime;
struct HealthRecovery;
struct ImpactDamage;

enum class DealDamageDataFlags {
  None = 0,
  Impact = 1,
  DOT = 2,
  Buff = 4,
  Knockback = 8,
  Stun = 16,
  HealthRecovery = 32,
  HOT = 64
};
constexpr DealDamageDataFlags operator|(DealDamageDataFlags a, DealDamageDataFlags b) {
  return static_cast<DealDamageDataFlags>(static_cast<int>(a) | static_cast<int>(b));
}

struct DamageData {
  TextId Element;
  float AttackAddPercent = 0;
  double AttackAddValue = 0;
  float CritRateAddValue = 0;
  float CritDamageAddValue = 0;
  bool IsCritical = true;  // may roll a critical hit
  bool IgnoreBlock = false;
  TDEffect Effect;  // on a target that survives
  DESCRIBED(DamageData)
};

struct DOTData {
  TextId Id;
  int Stackable = 0;    // most of this id on one unit; 0: any number
  float StartTime = 0;  // seconds until the first tick
  float Interval = 0;
  float Duration = 0;
  bool Permanent = false;
  float DamageAddPercent = 0;
  double DamageAddValue = 0;
  bool IsCanCrit = true;
  bool IgnoreBlock = false;
  TextId Element;
  TDEffect Effect;
  DESCRIBED(DOTData)
};

struct BuffData {
  TextId Id;
  bool Pernament = false;
  float Duration = 0;  // 0: no end
  int Stackable = 0;
  TDEffect Effect;
  UnitStatBonus StatBonus;  // the target has it while the buff lasts
  DESCRIBED(BuffData)
};

struct KnockbackData {
  float Distance = 0.25f;
  bool IsStaticDirection = false;  // else away from the source
  engine::Vector2 StaticDirection;
  FlyConfigure FlyConfig{.StopAtTarget = true, .Speed = 60, .LockDirection = true};
  DESCRIBED(KnockbackData)
};

struct StunData {
  TextId Id;
  int Stackable = 0;
  float Duration = 0;
  TDEffect Effect;
  TextId StunAnim;
  DESCRIBED(StunData)
};

// A heal for the unit that is hit.
struct HealthRecoveryData {
  float AttackAddPercent = 0;
  float AttackAddValue = 0;
  TDEffect Effect;
  DESCRIBED(HealthRecoveryData)
};

// What a hit does, as weapons, projectiles and explosions are configured with it. Only the parts named in
// `effects` count.
struct DealDamageData {
  DealDamageDataFlags effects = DealDamageDataFlags::None;
  DamageData Impact;
  DOTData DOT;
  BuffData Buff;
  KnockbackData Knockback;
  StunData Stun;
  HealthRecoveryData HealthRecovery;
  bool IgnoreReflect = false;
  DESCRIBED(DealDamageData)

  bool Has(DealDamageDataFlags part) const {
    return (static_cast<int>(effects) & static_cast<int>(part)) != 0;
  }
  // The hit as it is dealt now: reads the source's stats and rolls for a critical hit.
  DealDamageRuntime GetDealDamageRuntime(Unit* source, Weapon* weaponSource, Projectile* projectileSource,
                                         Explosion* explosionSource) const;
  // Its parts, each none if the hit lacks it.
  std::optional<TD::ImpactDamage> GetImpact(const Unit* source, const Weapon* weaponSource) const;
  std::optional<TD::DOT> GetDOT(Weapon* weaponBy) const;
  std::optional<TD::Buff> GetBuff() const;
  std::optional<TD::Knockback> GetKnockback(Unit* source) const;
  std::optional<TD::Stun> GetStun() const;
  std::optional<TD::HealthRecovery> GetHealthRecovery(const Unit* source) const;
};

}  // namespace TD
