/*
 * Deals damage around a point: once at a set moment and, if configured, again at each interval
 * until its lifetime ends. Set up by a projectile or a weapon, it gets both hits ready before
 * Begin lets it run. UpdateDt then scans with the radar and strikes, and Delete returns it to the
 * pool.
 */
#include "TDFramework/Damage/Explosion.h"

#include "TDFramework/Core/CombatMath.h"
#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Projectiles/Projectile.h"
#include "TDFramework/Radars/Radar.h"
#include "TDFramework/Scene/CombatSounds.h"
#include "TDFramework/Units/Unit.h"
#include "TDFramework/Weapons/Weapon.h"

namespace TD {

DESCRIBE(ExplosionData) {
  FIELDS(LifeTime, Range, StartDealDamageMoment, DealCollisionDamage, Penetration, CollisionDamage,
         StayInterval, StayDamage);
}
DESCRIBE(Explosion) {
  BASE(TDObject);
  FIELDS(_id, _data, _radar, _sound, _lockRotation);
}

void Explosion::Setup(const ExplosionData& data, engine::Vector2 pos, engine::Vector2 direction) {
  _dealDamage = false;
  _timer = _stayTimer = 0;
  _data = data;
  Owner()->SetLocalScale(data.Range);
  if (_radar) _radar->SetRange(data.Range);
  Owner()->SetPosition(pos);
  if (!_lockRotation) Owner()->SetRotation(Utils::RotateTowards(direction));
}

void Explosion::Setup(Projectile* projectile, engine::Vector2 pos, engine::Vector2 direction) {
  Setup(projectile->Data()->Explosion, pos, direction);
  _colliderDamageRuntime = projectile->CreateExplosionCollisionDamageRuntime();
  _stayDamageRuntime = projectile->CreateExplosionStayDamageRuntime();
  // The projectile made these hits, so the explosion enters itself as their source here; the
  // weapon's way passes `this` at once.
  if (_colliderDamageRuntime) _colliderDamageRuntime->ExplosionSource = this;
  if (_stayDamageRuntime) _stayDamageRuntime->ExplosionSource = this;
  Begin(projectile->Radar());
}

void Explosion::Setup(Weapon* weapon, const ExplosionData& data, engine::Vector2 pos,
                      engine::Vector2 direction) {
  Setup(data, pos, direction);
  // Hits of an earlier use must not remain, since the ones below are made just if configured.
  _colliderDamageRuntime.reset();
  _stayDamageRuntime.reset();
  if (data.DealCollisionDamage) {
    _colliderDamageRuntime = data.CollisionDamage.GetDealDamageRuntime(weapon->Unit(), weapon, nullptr, this);
  }
  if (data.StayInterval > 0) {
    _stayDamageRuntime = data.StayDamage.GetDealDamageRuntime(weapon->Unit(), weapon, nullptr, this);
  }
  Begin(weapon->Radar());
}

void Explosion::Begin(const TD::Radar* targets) {
  if (_radar && targets) _radar->SetupLike(*targets);
  SetRunning(true);
  if (_sound) _sound->PlayStart();
}

void Explosion::UpdateDt(float dt) {
  if (!IsRunning()) return;
  _timer += dt;
  if (!_dealDamage && _timer >= _data.StartDealDamageMoment) {
    _dealDamage = true;
    DealCollisionDamage();
  }
  // A hit may have stopped the explosion meanwhile. The lifetime is tested after the hit, so one
  // long step past both moments still strikes.
  if (!IsRunning()) return;
  if (_timer >= _data.LifeTime) return Delete();
  DealStayDamage(dt);
}

void Explosion::DealCollisionDamage() {
  if (!_data.DealCollisionDamage || !_radar || !_colliderDamageRuntime) return;
  _radar->Scan();
  int hits = 0;
  // By index: a hit may change the list.
  for (size_t i = 0; i < _radar->LstTarget().size(); ++i) {
    Unit* target = _radar->LstTarget()[i];
    if (!target) continue;
    target->TakeDamage(*_colliderDamageRuntime);
    // A Penetration below 1 sets no limit; at 2 the loop ends after the second target. Empty
    // entries don't count.
    if (_data.Penetration >= 1 && ++hits >= _data.Penetration) break;
  }
}

void Explosion::DealStayDamage(float dt) {
  if (_data.StayInterval <= 0 || !_radar || !_stayDamageRuntime) return;
  _stayTimer += dt;
  // The first of these hits falls one interval after the start, whatever StartDealDamageMoment
  // says, and Penetration doesn't limit them.
  if (_stayTimer < _data.StayInterval) return;
  _stayTimer = 0;
  _radar->Scan();
  for (size_t i = 0; i < _radar->LstTarget().size(); ++i) {
    if (Unit* target = _radar->LstTarget()[i]) target->TakeDamage(*_stayDamageRuntime);
  }
}

void Explosion::Delete() {
  // Stopped first, so that UpdateDt does nothing more once it is handed back.
  SetRunning(false);
  if (TDObjectManager* manager = TDObjectManager::Instance()) manager->ReturnExplosion(this);
}

}  // namespace TD
