#pragma once

#include <limits>
#include <memory>
#include <string>

#include "TDFramework/Projectiles/Projectile.h"
#include "TDFramework/Units/BonusParts.h"
#include "engine/base/Callback.h"
#include "engine/scene/SceneObject.h"

namespace TD {

class EffectOnHit;
class Radar;
class WeaponRenderer;
class WeaponShootPoint;
class WeaponSound;

enum class WeaponType { None = -1, Melee, Ranged };
enum class ProjectileShootMultipleType { Cone, MultiTarget, Rain };

struct WeaponMeleeData {
  int Penetration = 1;         // most targets of one attack; 0: all in range
  float DealDamageMoment = 0;  // seconds into the attack
  DealDamageData DamageData;
  // Only stored: melee attacks make no explosion.
  bool CreateExplosion = false;
  TextId ExplosionId;
  ExplosionData Explosion;
  DESCRIBED(WeaponMeleeData)
};

struct WeaponRangedData {
  int ProjectileNumber = 1;
  float ShootMoment = 0;  // seconds into the attack
  TD::ProjectileShootMultipleType ProjectileShootMultipleType = TD::ProjectileShootMultipleType::Cone;
  float ConeSpreadAngle = 30;  // degrees in all
  float RainHeight = 5;
  TextId ProjectileId;
  TD::ProjectileData ProjectileData;
  DESCRIBED(WeaponRangedData)
};

struct WeaponData {
  TD::WeaponType WeaponType = TD::WeaponType::Melee;
  float AttackSpeed = 1;  // attacks a second
  float AttackRange = 1;
  int MaxReloadCount = 0;  // uses before a reload; 0: never
  float ReloadTime = 0;
  bool IsPlayWeaponAnim = true;
  bool IsPlayUnitAnim = true;
  std::string WeaponAnim;
  std::string UnitAnim;
  WeaponMeleeData MeleeData;
  WeaponRangedData RangedData;
  LifestealData LifeSteal;
  DESCRIBED(WeaponData)
};

// What spells and pets add to a weapon.
struct WeaponBonus {
  float AttackAddPercent = 0;
  float AttackSpeedAddPercent = 0;
  float AttackSpeedAddValue = 0;
  float AttackRangeAddPercent = 0;
  float AttackRangeAddValue = 0;
  float ProjectileSpeedAddPercent = 0;
  float ProjectileSpeedAddValue = 0;
  float LifeStealAddPercent = 0;
  float DoubleCastChance = 0;  // used between 0 and 1
  int DoubleCastRepeatCount = 0;
  float DoubleCastInterval = 0;
  DESCRIBED(WeaponBonus)

  void Merge(const WeaponBonus& other);
  void RemoveMerge(const WeaponBonus& other);
};

// Attacks for the unit that carries it, as often as its attack speed allows and as long as its radar sees
// targets. The unit drives it. A melee weapon hits at a moment into its attack, a ranged one shoots then.
//
// Weapons are pooled: data, bonus and targets stay as the last user left them. Unit::Equip gives one that is
// like new.
class Weapon : public engine::Component {
  COMPONENT(Weapon)
public:
  bool Pause = false;  // it neither attacks nor reloads

  engine::Event<> OnPreShot, OnShotEnd;  // around every attack
  engine::Event<TD::Unit*, ImpactDamage&> OnPreDealDamage, OnDealDamage;
  engine::Event<TD::Unit*> OnKill;
  engine::Event<> OnDoubleCastTriggered, OnReset;

  TextId Id() const { return _id; }
  void SetId(TextId id) { _id = id; }
  TextId GetPoolId() const { return _id; }
  TD::Unit* Unit() const { return _unit; }
  void SetUnit(TD::Unit* unit);
  WeaponRenderer* Renderer() const { return _renderer; }
  TD::Radar* Radar() const { return _radar; }
  WeaponShootPoint* ShootPoint() const { return _shootPoint; }
  WeaponData& Data() { return *_data; }
  const WeaponData& Data() const { return *_data; }
  // The record of its shots, which lives on while a shot uses it.
  std::shared_ptr<ProjectileData> ShotData() const;
  TD::WeaponBonus& Bonus() { return *_bonus; }
  const TD::WeaponBonus& Bonus() const { return *_bonus; }
  // Uses this very record, not a copy of it.
  virtual void ApplyBonus(std::shared_ptr<TD::WeaponBonus> bonus);
  // Bonuses from all other sources. They are removed when the weapon goes back to its pool.
  TD::BonusParts<TD::WeaponBonus>& BonusParts() { return _bonusParts; }
  // Data, bonus and targets as the template of its id has them.
  void RestoreTemplate();

  virtual void Play();
  virtual void UpdateDt(float dt);
  void Reset();
  void ResetTimer();
  void ApplyStunning(bool isStunning);
  void OnUnitTakeDamage(Weapon* weaponBy, Projectile* projectileBy, Explosion* explosionBy);

  // Passes the range on to the radar. Call it after the range has changed.
  virtual void ApplyAttackRange();
  float GetAttackRange() const;
  float GetAttackAddPercent() const { return Bonus(&WeaponBonus::AttackAddPercent); }
  float GetAttackSpeed() const;
  double GetDamagePerSecond() const;  // of its unit, as long as somebody is in reach
  float GetMaxCoolDown() const { return 1 / GetAttackSpeed(); }
  float GetCoolDown() const { return 1 / GetAttackSpeed() - _timer; }
  // How far it is on the way to its next attack, 0 to 1. A weapon that replaces another one begins with its
  // readiness.
  float Readiness() const;
  void SetReadiness(float part);
  bool CanAttack() const;  // as the radar saw last
  bool IsAttacking() const { return _isAttacking; }
  float GetLifeStealPercent() const;
  const TDEffect& GetLifeStealEffect() const { return _data->LifeSteal.Effect; }

  // For the screens: false once the next shot is ready.
  bool TryGetNextShotCooldownRuntime(float& remainSeconds, float& totalSeconds) const;
  float TimeSinceLastShot() const { return _uiTimeSinceLastShot; }

  void RangedShootOne(const FlyTargetParam& param);

protected:
  virtual void UpdateMelee(float dt);
  virtual void UpdateRanged(float dt);
  virtual bool UpdateReload(float dt);             // true while it reloads
  virtual bool UpdatePendingDoubleCast(float dt);  // true while extra attacks are due
  virtual bool TryExecuteMeleeAttack(bool rescanTargets);
  virtual bool TryExecuteRangedAttack(bool rescanTargets);
  virtual bool NeedTarget() const;
  virtual void RangedShoot();
  virtual void TryQueueDoubleCast();
  virtual void ApplyReloadAfterAttackUse();
  virtual void ResetDoubleCastState();
  virtual float GetDoubleCastChance() const;
  virtual int GetDoubleCastRepeatCount() const;
  virtual float GetDoubleCastInterval() const;
  virtual void UpdateUiAttackRuntime(float dt);
  virtual void MarkShotExecutedForUi();
  virtual void SetUiNextShotCooldown(float seconds);
  virtual void PlayAttackAnim();

private:
  static constexpr float NoShotYet = std::numeric_limits<float>::max();

  template <class Number>
  Number Bonus(Number WeaponBonus::* field) const {
    return (*_bonus).*field + _bonusParts.Sum().*field;
  }

  // One step of the attack cycle that melee and ranged weapons share.
  void UpdateAttack(float dt);
  bool ExecuteAttack(bool rescanTargets);

  TextId _id;
  engine::Ref<TD::Unit> _unit;
  engine::Ref<WeaponRenderer> _renderer;
  engine::Ref<TD::Radar> _radar;
  engine::Ref<WeaponShootPoint> _shootPoint;
  std::shared_ptr<WeaponData> _data = std::make_shared<WeaponData>();
  TD::FindTargetStrategy _findTargetStrategy = TD::FindTargetStrategy::Nearest;
  std::shared_ptr<TD::WeaponBonus> _bonus = std::make_shared<TD::WeaponBonus>();
  TD::BonusParts<TD::WeaponBonus> _bonusParts;
  engine::Ref<WeaponSound> _sound;
  engine::Ref<EffectOnHit> _effectOnHit;
  bool _skipUnitStunning = false;

  bool _isAttacking = false;  // waits for its hit or shot moment, or for an extra attack
  bool _isStunning = false;
  float _timer = 0;
  int _reloadCount = 0;
  float _reloadTimer = 0;
  int _pendingDoubleCastCount = 0;
  float _doubleCastTimer = 0;
  float _uiNextShotCooldownRemain = 0;
  float _uiNextShotCooldownTotal = 0;
  float _uiTimeSinceLastShot = NoShotYet;
};

}  // namespace TD
