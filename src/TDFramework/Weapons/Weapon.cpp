/*
 * Runs a weapon's attack cycle, melee or ranged, on top of its data and bonuses. On each update a
 * reload or a queued double cast goes first; otherwise _timer counts up to the next attack, starts
 * anew, and counts up to the moment in the clip at which it strikes. ExecuteAttack then hits the
 * radar's targets or sends off projectiles, counts the uses towards the next reload, and may be
 * followed by extra casts. The countdown for the screens is kept apart from _timer and has no
 * effect on the attacks.
 */
#include "TDFramework/Weapons/Weapon.h"

#include <algorithm>

#include "TDFramework/Core/CombatMath.h"
#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Radars/Radar.h"
#include "TDFramework/Renderers/HitEffects.h"
#include "TDFramework/Renderers/UnitRenderer.h"
#include "TDFramework/Renderers/WeaponRenderer.h"
#include "TDFramework/Scene/CombatSounds.h"
#include "TDFramework/Units/Unit.h"
#include "TDFramework/Weapons/WeaponShooting.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"

namespace TD {

DESCRIBE(WeaponMeleeData) {
  FIELDS(Penetration, DealDamageMoment, DamageData, CreateExplosion, ExplosionId, Explosion);
}
DESCRIBE(WeaponRangedData) {
  FIELDS(ProjectileNumber, ShootMoment, ProjectileShootMultipleType, ConeSpreadAngle, RainHeight,
         ProjectileId, ProjectileData);
}
DESCRIBE(WeaponData) {
  FIELDS(WeaponType, AttackSpeed, AttackRange, MaxReloadCount, ReloadTime, IsPlayWeaponAnim, IsPlayUnitAnim,
         WeaponAnim, UnitAnim, MeleeData, RangedData, LifeSteal);
}
DESCRIBE(WeaponBonus) {
  FIELDS(AttackAddPercent, AttackSpeedAddPercent, AttackSpeedAddValue, AttackRangeAddPercent,
         AttackRangeAddValue, ProjectileSpeedAddPercent, ProjectileSpeedAddValue, LifeStealAddPercent,
         DoubleCastChance, DoubleCastRepeatCount, DoubleCastInterval);
}
DESCRIBE(Weapon) {
  FIELDS(_id, _renderer, _radar, _shootPoint, _data, _findTargetStrategy, _bonus, _sound, _effectOnHit,
         _skipUnitStunning, Pause);
}

void WeaponBonus::Merge(const WeaponBonus& other) {
  AddFields(*this, other);
}
void WeaponBonus::RemoveMerge(const WeaponBonus& other) {
  AddFields(*this, other, -1);
}

void Weapon::SetUnit(TD::Unit* unit) {
  _unit = unit;
}

// Points at the projectile data but shares ownership of the whole _data, which therefore lives as
// long as a shot holds this pointer.
std::shared_ptr<ProjectileData> Weapon::ShotData() const {
  return {_data, &_data->RangedData.ProjectileData};
}

void Weapon::ApplyBonus(std::shared_ptr<TD::WeaponBonus> bonus) {
  // Null becomes an empty bonus, so _bonus can be read without a check.
  _bonus = bonus ? std::move(bonus) : std::make_shared<TD::WeaponBonus>();
}

// Takes the values back from the template with the same id; without one, nothing changes. _data is
// overwritten in place, so holders of a ShotData pointer see the restored values. The bonus is a
// new copy, so later changes to it don't reach the template.
void Weapon::RestoreTemplate() {
  TDObjectManager* manager = TDObjectManager::Instance();
  const Weapon* original =
      manager && manager->TdResourceManager() ? manager->TdResourceManager()->GetWeapon(_id) : nullptr;
  if (!original) return;
  *_data = *original->_data;
  ApplyBonus(std::make_shared<TD::WeaponBonus>(*original->_bonus));
  if (_radar && original->_radar) _radar->SetupLike(*original->_radar);
  Pause = original->Pause;
}

void Weapon::Play() {
  ApplyAttackRange();
  Pause = false;
}

// Hands the range to the radar, so a bonus that changes the range after Play needs another call.
void Weapon::ApplyAttackRange() {
  if (_radar) _radar->SetRange(GetAttackRange());
}

// The percentage raises the base alone, not the added value: a range of 5 with 0.2 and 1 gives 5 *
// 1.2 + 1 = 7. Attack speed is worked out the same way.
float Weapon::GetAttackRange() const {
  return Bonus(&WeaponBonus::AttackRangeAddValue) +
         _data->AttackRange * (1 + Bonus(&WeaponBonus::AttackRangeAddPercent));
}
float Weapon::GetAttackSpeed() const {
  return Bonus(&WeaponBonus::AttackSpeedAddValue) +
         _data->AttackSpeed * (1 + Bonus(&WeaponBonus::AttackSpeedAddPercent));
}
double Weapon::GetDamagePerSecond() const {
  return _unit ? _unit->GetAttack() * GetAttackSpeed() : 0;
}
float Weapon::GetLifeStealPercent() const {
  return _data->LifeSteal.Percent * (1 + Bonus(&WeaponBonus::LifeStealAddPercent));
}
// How much of the wait for the next attack is over, from 0 to 1: at speed 2, a timer of 0.25 s
// gives 0.5. During an attack _timer counts the clip instead, so that is simply 1.
float Weapon::Readiness() const {
  return _isAttacking ? 1 : engine::Clamp01(_timer * GetAttackSpeed());
}
void Weapon::SetReadiness(float part) {
  const float speed = GetAttackSpeed();
  // The reverse of Readiness: half ready at speed 2 is 0.25 s. A speed of 0 would divide by zero.
  _timer = speed > 0 ? part / speed : 0;
}
bool Weapon::CanAttack() const {
  return _radar && !_radar->LstTarget().empty();
}

void Weapon::ApplyStunning(bool isStunning) {
  // Repeating the same state must do nothing, or the reset below would hold the timer at 0. Both
  // the start and the end of a stun drop the attack in progress and start the wait anew.
  if (_skipUnitStunning || _isStunning == isStunning) return;
  _isStunning = isStunning;
  ResetTimer();
}

void Weapon::ResetTimer() {
  _timer = 0;
  _isAttacking = false;
  ResetDoubleCastState();
}

void Weapon::Reset() {
  _isStunning = false;
  _reloadCount = 0;
  _reloadTimer = 0;
  _uiNextShotCooldownRemain = _uiNextShotCooldownTotal = 0;
  _uiTimeSinceLastShot = NoShotYet;
  _bonusParts.Clear();
  // Called while its listeners are still bound. They are all removed below, so they don't hear
  // from the weapon's next use.
  OnReset();
  ResetTimer();
  if (_effectOnHit) _effectOnHit->Reset();
  OnPreShot.RemoveAll();
  OnShotEnd.RemoveAll();
  OnPreDealDamage.RemoveAll();
  OnDealDamage.RemoveAll();
  OnKill.RemoveAll();
  OnDoubleCastTriggered.RemoveAll();
  OnReset.RemoveAll();
}

void Weapon::OnUnitTakeDamage(Weapon* weaponBy, Projectile* projectileBy, Explosion* explosionBy) {
  if (_effectOnHit) _effectOnHit->PlayEffect(weaponBy, projectileBy, explosionBy);
}

// The attack cycle -----------------------------------------------------------------------------------------

void Weapon::UpdateDt(float dt) {
  // Stops everything at once: the reload, queued casts, the renderer and the countdown for the
  // screens.
  if (Pause || _isStunning) return;
  // Before the attack, so that a shot in this update shows its full cooldown and not one already
  // shortened by dt.
  UpdateUiAttackRuntime(dt);
  if (_data->WeaponType == WeaponType::Ranged) {
    UpdateRanged(dt);
  } else {
    UpdateMelee(dt);
  }
  if (_renderer) _renderer->UpdateDt(dt);
  if (_effectOnHit) _effectOnHit->UpdateDt(dt);
}

void Weapon::UpdateMelee(float dt) {
  UpdateAttack(dt);
}

void Weapon::UpdateRanged(float dt) {
  if (_shootPoint) _shootPoint->UpdateDt(dt);
  UpdateAttack(dt);
}

void Weapon::UpdateAttack(float dt) {
  // Either of them takes the whole update, and _timer stands still meanwhile.
  if (UpdateReload(dt) || UpdatePendingDoubleCast(dt)) return;
  bool isRanged = _data->WeaponType == WeaponType::Ranged;
  _timer += dt;
  if (!_isAttacking) {
    float speed = GetAttackSpeed();
    if (speed > 0 && _timer >= 1 / speed) {
      // Starts anew even if no target turns up, so the radar is scanned once per wait: at speed 2,
      // the next look comes 0.5 s later.
      _timer = 0;
      if (_radar) _radar->Scan();
      // Cone and rain shots go off without a target; melee and MultiTarget need one.
      if (CanAttack() || (isRanged && !NeedTarget())) {
        _isAttacking = true;
        PlayAttackAnim();
      }
    } else if (_renderer) {
      _renderer->Idle();
    }
  }

  // The weapon is raised: it strikes when its clip does.
  float moment = isRanged ? _data->RangedData.ShootMoment : _data->MeleeData.DealDamageMoment;
  // _timer was set to 0 when the attack began, so a moment of 0 strikes in the same update.
  if (!_isAttacking || _timer < moment) return;

  // Cleared before the attack, because TryQueueDoubleCast may set it again for the casts to come.
  _isAttacking = false;
  _timer = 0;
  if (ExecuteAttack(false)) TryQueueDoubleCast();
}

bool Weapon::UpdateReload(float dt) {
  if (_reloadTimer <= 0) return false;
  if (_renderer) _renderer->Reload();
  _reloadTimer -= dt;
  // Also true in the update that ends the reload, so attacking goes on with the next one.
  return true;
}

void Weapon::PlayAttackAnim() {
  if (_data->IsPlayUnitAnim && _unit && _unit->Renderer()) _unit->Renderer()->Attack(_data->UnitAnim);
  if (_data->IsPlayWeaponAnim && _renderer) _renderer->Attack(_data->WeaponAnim);
}

bool Weapon::ExecuteAttack(bool rescanTargets) {
  return _data->WeaponType == WeaponType::Ranged ? TryExecuteRangedAttack(rescanTargets)
                                                 : TryExecuteMeleeAttack(rescanTargets);
}

bool Weapon::TryExecuteMeleeAttack(bool rescanTargets) {
  if (rescanTargets && _radar) _radar->Scan();
  // The targets may have gone since the swing began. Then there are no events, no use is counted
  // and no double cast follows.
  if (!CanAttack()) return false;
  OnPreShot();

  const WeaponMeleeData& melee = _data->MeleeData;
  int hits = 0;
  // By index: a hit may change the list.
  for (size_t i = 0; i < _radar->LstTarget().size(); ++i) {
    TD::Unit* target = _radar->LstTarget()[i];
    if (!target) continue;
    target->TakeDamage(melee.DamageData.GetDealDamageRuntime(_unit, this, nullptr, nullptr));
    // Penetration is the number of targets one swing can hit: with 2, it stops after the second.
    // At 0 or less it hits them all. Empty entries don't count.
    if (melee.Penetration > 0 && ++hits >= melee.Penetration) break;
  }

  if (_sound) _sound->PlayShoot();
  // One swing is one use, however many it hits. This comes before the mark for the screens, whose
  // cooldown includes the reload.
  ApplyReloadAfterAttackUse();
  MarkShotExecutedForUi();
  OnShotEnd();
  return true;
}

void Weapon::ApplyReloadAfterAttackUse() {
  // At 0 or less the weapon never reloads. With 3, the third use sets the count back to 0 and
  // starts the reload.
  if (_data->MaxReloadCount <= 0 || ++_reloadCount < _data->MaxReloadCount) return;
  _reloadCount = 0;
  _reloadTimer = _data->ReloadTime;
}

bool Weapon::NeedTarget() const {
  return _data->RangedData.ProjectileShootMultipleType == ProjectileShootMultipleType::MultiTarget;
}

bool Weapon::TryExecuteRangedAttack(bool rescanTargets) {
  if (rescanTargets && _radar) _radar->Scan();
  // Checked before OnPreShot, so listeners hear only of attacks that go ahead.
  if (NeedTarget() && !CanAttack()) return false;
  OnPreShot();
  RangedShoot();
  MarkShotExecutedForUi();
  OnShotEnd();
  return true;
}

void Weapon::RangedShoot() {
  if (_sound) _sound->PlayShoot();
  switch (_data->RangedData.ProjectileShootMultipleType) {
    case ProjectileShootMultipleType::Cone:
      return WeaponMultiShootUtil::ShootCone(*this, _findTargetStrategy);
    case ProjectileShootMultipleType::Rain:
      return WeaponMultiShootUtil::ShootRain(*this);
    case ProjectileShootMultipleType::MultiTarget:
      return WeaponMultiShootUtil::ShootMultiTarget(*this, _findTargetStrategy);
  }
}

void Weapon::RangedShootOne(const FlyTargetParam& param) {
  TextId id = _data->RangedData.ProjectileId;
  TDObjectManager* manager = TDObjectManager::Instance();
  if (!engine::Expect(manager)) return;
  Projectile* projectile = manager->CreateProjectile(id);
  if (!projectile) {
    engine::Log::Error("Projectile is null: " + id.Text(), this);
    // Leaves before the use is counted, so a projectile that could not be made costs nothing.
    return;
  }
  projectile->Setup(ShotData(), param, _unit, this);

  // Every projectile is one use; the rest of a volley still flies once the reload has begun.
  ApplyReloadAfterAttackUse();
  // The count has just gone up, so 0 here means that this shot was the last before the reload. The
  // attack is over, and the wait starts from 0 afterwards.
  if (_data->MaxReloadCount > 0 && _reloadCount == 0) {
    _timer = 0;
    _isAttacking = false;
  }
}

// Double cast ----------------------------------------------------------------------------------------------

float Weapon::GetDoubleCastChance() const {
  return engine::Clamp01(Bonus(&WeaponBonus::DoubleCastChance));
}
int Weapon::GetDoubleCastRepeatCount() const {
  return std::max(Bonus(&WeaponBonus::DoubleCastRepeatCount), 0);
}
float Weapon::GetDoubleCastInterval() const {
  return std::max(Bonus(&WeaponBonus::DoubleCastInterval), 0.0f);
}

void Weapon::ResetDoubleCastState() {
  _pendingDoubleCastCount = 0;
  _doubleCastTimer = 0;
}

void Weapon::TryQueueDoubleCast() {
  int repeat = GetDoubleCastRepeatCount();
  // A reload that this attack has started rules out extra casts.
  if (_reloadTimer > 0 || repeat == 0) return;
  float chance = GetDoubleCastChance();
  if (chance <= 0 || chance <= engine::Random::Value()) return;
  float interval = GetDoubleCastInterval();
  _pendingDoubleCastCount = repeat;
  _doubleCastTimer = interval;
  // Keeps Readiness at 1 while the casts are waiting.
  _isAttacking = true;
  SetUiNextShotCooldown(interval);
  OnDoubleCastTriggered();
  // With no interval, all the repeats go off now and not in the next update.
  if (interval == 0) UpdatePendingDoubleCast(0);
}

bool Weapon::UpdatePendingDoubleCast(float dt) {
  if (_pendingDoubleCastCount <= 0) return false;
  _doubleCastTimer -= dt;
  // A long update catches up on several casts: with 3 pending, 0.1 s apart and the first due in
  // 0.1 s, a dt of 0.25 makes two and leaves the third due in 0.05 s.
  while (_doubleCastTimer <= 0) {
    // Scans again, since earlier casts may have killed the targets.
    bool hasAttacked = ExecuteAttack(true);
    --_pendingDoubleCastCount;
    // A cast without a target or a reload drops those still waiting, and the normal wait starts
    // from 0.
    if (!hasAttacked || _reloadTimer > 0 || _pendingDoubleCastCount <= 0) {
      ResetTimer();
      break;
    }
    _doubleCastTimer += GetDoubleCastInterval();
    // Replaces the full cooldown that the cast has just set with the short time to the next one.
    SetUiNextShotCooldown(_doubleCastTimer);
    _isAttacking = true;
  }
  return true;
}

// For the screens ------------------------------------------------------------------------------------------

bool Weapon::TryGetNextShotCooldownRuntime(float& remainSeconds, float& totalSeconds) const {
  // Both values are written even when it returns false, which means that no wait is left to show.
  remainSeconds = std::max(_uiNextShotCooldownRemain, 0.0f);
  totalSeconds = std::max(_uiNextShotCooldownTotal, 0.0f);
  return totalSeconds > 0 && remainSeconds > 0;
}

void Weapon::UpdateUiAttackRuntime(float dt) {
  if (dt <= 0) return;
  if (_uiNextShotCooldownRemain > 0)
    _uiNextShotCooldownRemain = std::max(_uiNextShotCooldownRemain - dt, 0.0f);
  // NoShotYet stays as it is until the first shot, so it can still be told from a time.
  if (_uiTimeSinceLastShot != NoShotYet) _uiTimeSinceLastShot += dt;
}

void Weapon::MarkShotExecutedForUi() {
  _uiTimeSinceLastShot = 0;
  // The wait and any reload together: at speed 2 with a reload of 1.5 s, it is 0.5 + 1.5 = 2 s.
  // The lower limit keeps a speed of 0 from dividing by zero.
  SetUiNextShotCooldown(1 / std::max(GetAttackSpeed(), 0.0001f) + std::max(_reloadTimer, 0.0f));
}

void Weapon::SetUiNextShotCooldown(float seconds) {
  _uiNextShotCooldownRemain = _uiNextShotCooldownTotal = std::max(seconds, 0.0f);
}

}  // namespace TD
