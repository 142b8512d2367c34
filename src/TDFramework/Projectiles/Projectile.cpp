/*
 * Runs a shot from launch to its return to the pool. Setup clears the last shot's state, prepares
 * the damage and starts a flight; UpdateDt then ages the shot, deals stay damage and moves the
 * flight. The flight reports its end through a callback, which either bounces the shot into a new
 * flight segment or finishes it. Hits, life time and flight end lead to FinishProjectile, which
 * runs once per shot because it clears the running flag first. Damage can end the shot or the
 * battle from inside a call, so the state is checked again after such calls.
 */
#include "TDFramework/Projectiles/Projectile.h"

#include <algorithm>
#include <cmath>

#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Core/VisualEffects.h"
#include "TDFramework/Projectiles/Flights.h"
#include "TDFramework/Radars/Radar.h"
#include "TDFramework/Scene/CombatSounds.h"
#include "TDFramework/Units/Unit.h"
#include "TDFramework/Weapons/Weapon.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/graphics/LineRenderer.h"

namespace TD {

using engine::Vector2;

DESCRIBE(ProjectileBounceData) {
  FIELDS(Enable, MaxBounceCount, SearchRange, DamageMultiplierPerBounce, FindTargetStrategy,
         BounceFlyConfigure);
}
DESCRIBE(ProjectileData) {
  FIELDS(FlyConfigure, Bounce, ExploseWhenFlyComplete, Size, LifeTime, Penetration, DealCollisionDamage,
         CollisionDamage, StayInterval, StayDamage, CreateExplosion, ExplosionId, Explosion, AimEffectId);
}
// Only the set-up fields are described. Timers, damage and the bounce count belong to one shot,
// and Setup starts them afresh.
DESCRIBE(Projectile) {
  BASE(TDObject);
  FIELDS(_id, _targetStrategy, _radar, _data, _sound, _trail, _destroyDelay);
}
DESCRIBE(ProjectileLightning) {
  BASE(Projectile);
  FIELDS(_startObject, _endObject);
}

// A shot ---------------------------------------------------------------------------------------------------

void Projectile::Setup(std::shared_ptr<ProjectileData> data, const FlyTargetParam& param, Unit* source,
                       Weapon* weaponSource) {
  // The object is reused from a pool, so whatever the last shot counted or visited must go before
  // anything below reads it.
  _currentBounceIndex = 0;
  _timer = _stayTimer = _destroyTimer = 0;
  _collisionCount = 0;
  _bounceVisitedTargets.clear();
  _unitSource = source;
  _weapon = weaponSource;
  _data = std::move(data);
  _param = param;
  Owner()->SetLocalScale(_data->Size);
  Owner()->SetPosition(param.StartPos);
  // Cleared only after the move to the start point, or the trail would stretch from where the last
  // shot ended.
  if (_trail) {
    _trail->Clear();
    _trail->SetEmitting(true);
  }
  // The radar and the damage read _weapon and _data, so both are assigned above. The shot counts
  // as running only after its first flight has started.
  ConfigureRadar();
  ConfigureDamageRuntime(source, weaponSource);
  StartFlySegment(_data->FlyConfigure, param);
  SetRunning(true);
  if (_sound) _sound->PlayStart();

  TDObjectManager* manager = TDObjectManager::Instance();
  // The aim effect comes last, so leaving early here skips nothing else of the set-up.
  if (_data->AimEffectId.IsEmpty() || !manager) return;
  VisualEffectObject* aim = manager->CreateVisualEffect(_data->AimEffectId);
  if (!aim) return;
  aim->Owner()->SetPosition(param.TargetPos);
  aim->Play();
}

void Projectile::ConfigureRadar() {
  if (!_radar || !_weapon || !_weapon->Radar()) return;
  _radar->SetupLike(*_weapon->Radar());
  bool listens = _targetStrategy == ProjectileTargetStrategy::ColliderEnter;
  // Being the sole listener already means that the subscription can stay. Otherwise the event is
  // emptied first, so that one entry never hits a unit twice through a doubled listener.
  if (listens && _isListening && _radar->OnTargetEnter.Count() == 1) return;  // as the last shot left it
  _radar->OnTargetEnter.RemoveAll();
  if (listens) _radar->OnTargetEnter.Add(this, &Projectile::OnTargetEnter);
  _isListening = listens;
}

void Projectile::ConfigureDamageRuntime(Unit* source, Weapon* weaponSource) {
  // An empty runtime is what later tells the hit code that the shot has no such damage. It must be
  // reset when not wanted, or a pooled projectile would deal the damage of its last shot.
  auto prepare = [&](std::optional<DealDamageRuntime>& runtime, bool wanted, const DealDamageData& data) {
    if (wanted) {
      runtime = data.GetDealDamageRuntime(source, weaponSource, this, nullptr);
    } else {
      runtime.reset();
    }
  };

  const ExplosionData& explosion = _data->Explosion;
  prepare(_colliderDamageRuntime, _data->DealCollisionDamage, _data->CollisionDamage);
  prepare(_stayDamageRuntime, _data->StayInterval > 0, _data->StayDamage);
  prepare(_explosionColliderDamageRuntime, _data->CreateExplosion && explosion.DealCollisionDamage,
          explosion.CollisionDamage);
  prepare(_explosionStayDamageRuntime, _data->CreateExplosion && explosion.StayInterval > 0,
          explosion.StayDamage);
}

void Projectile::EnsureFly(ProjectileFlyType type) {
  size_t kind = static_cast<size_t>(type);
  if (kind >= _flights.size()) return;
  // Flights are made on first use and kept across shots, with their callbacks bound once. A kept
  // HitScan flight still holds the weapon it was made with, so it is given the current one.
  if (!_flights[kind]) {
    _flights[kind] = ProjectileFly::Create(type, Owner(), _weapon);
    _flights[kind]->OnComplete = {this, [this] { OnFlyComplete(); }};
    _flights[kind]->OnEnableSpawner = {this, [this](bool enable) { OnEnableWeapon(enable); }};
  } else if (type == ProjectileFlyType::HitScan) {
    static_cast<HitScanFly*>(_flights[kind].get())->SetWeapon(_weapon);
  }
  _fly = _flights[kind].get();
}

void Projectile::StartFlySegment(const FlyConfigure& flyConfigure, const FlyTargetParam& param) {
  _param = param;
  EnsureFly(flyConfigure.Type);
  if (!_fly) {
    engine::Log::Error(fmt::format("Projectile fly is null: {}", engine::EnumName(flyConfigure.Type)), this);
    return;
  }
  _fly->Start(flyConfigure, param);
}

void Projectile::UpdateDt(float dt) {
  // A finished shot that waits out its destroy delay does nothing but count down here, and goes
  // back to the pool when the time is up.
  if (_destroyTimer > 0) {
    _destroyTimer -= dt;
    TDObjectManager* manager = TDObjectManager::Instance();
    if (_destroyTimer <= 0 && manager) manager->ReturnProjectile(this);
    return;
  }

  if (!IsRunning()) return;
  _timer += dt;
  // Once the target is lost it stays lost for this segment: GetCurrentFinishTarget needs
  // _param.Target, so the flight can go on to its end but hits nobody there.
  if (_targetStrategy == ProjectileTargetStrategy::FinishOnlyTarget && _param.Target &&
      !GetCurrentFinishTarget()) {
    _param.Target = nullptr;
  }
  // The life time ends the shot even where ExploseWhenFlyComplete is off, and before this frame's
  // stay damage and movement.
  if (_timer >= _data->LifeTime) return Explode();

  DealStayDamage(dt);
  // Stay damage may have finished the shot, and a finished shot must not move on.
  if (!IsRunning()) return;
  if (_fly) _fly->UpdateDt(dt);
  if (_sound) _sound->UpdateDt(dt);
}

// Hits -----------------------------------------------------------------------------------------------------

std::optional<DealDamageRuntime> Projectile::CreateCollisionDamageRuntime(float impactMultiplier) const {
  if (!_colliderDamageRuntime) return {};
  // A negative multiplier counts as zero.
  return _colliderDamageRuntime->CloneWithImpactMultiplier(std::max(impactMultiplier, 0.0f));
}
std::optional<DealDamageRuntime> Projectile::CreateExplosionCollisionDamageRuntime() const {
  return _explosionColliderDamageRuntime;
}
std::optional<DealDamageRuntime> Projectile::CreateExplosionStayDamageRuntime() const {
  return _explosionStayDamageRuntime;
}

void Projectile::OnTargetEnter(Unit* unit) {
  if (IsRunning()) HitTarget(unit);
}

bool Projectile::HitTarget(Unit* target) {
  if (!target || !target->IsAlive()) return false;
  if (_sound) _sound->PlayHit();
  int penetration = _data->Penetration;
  // With Penetration 2 the first hit raises the count to 1, the second to 2 and ends the shot, and
  // a third call is refused here. With 0 the count is never raised, so there is no limit.
  if (penetration > 0 && _collisionCount >= penetration) return false;
  std::optional<DealDamageRuntime> runtime = CreateCollisionDamageRuntime(1);
  // A shot without collision damage still reports a hit, but it uses up no penetration.
  if (!runtime) return true;
  target->TakeDamage(*runtime);
  if (penetration > 0 && ++_collisionCount >= penetration) Explode();
  return true;
}

void Projectile::DealStayDamage(float dt) {
  if (!_stayDamageRuntime) return;
  _stayTimer += dt;
  if (_stayTimer < _data->StayInterval) return;
  // The timer restarts from zero and drops the excess, so there is at most one round of damage a
  // frame. With an interval of 0.5 and frames of 0.2, the damage falls on every third frame, at
  // 0.6.
  _stayTimer = 0;
  // Without a radar, stay damage reaches only the unit the shot was aimed at.
  if (!_radar) {
    if (_param.Target) _param.Target->TakeDamage(*_stayDamageRuntime);
    return;
  }
  // By index: a hit may change the list, or end the shot.
  for (size_t i = 0; _stayDamageRuntime && i < _radar->LstTarget().size(); ++i) {
    if (Unit* target = _radar->LstTarget()[i]) target->TakeDamage(*_stayDamageRuntime);
  }
}

// The end --------------------------------------------------------------------------------------------------

void Projectile::OnFlyComplete() {
  // A true result means that the bounce code has already started a new segment or finished the
  // shot. With neither bounce nor explosion the shot stays running until its life time is over.
  if (!TryHandleBounceOnFlyComplete() && _data->ExploseWhenFlyComplete) Explode();
}

void Projectile::FinishProjectile(bool applyFinishHit, bool allowExplosion) {
  if (!IsRunning()) return;
  _timer = 0;
  // Cleared before any hit is dealt: HitTarget can call Explode when the penetration is used up,
  // and that nested call must return at the check above.
  SetRunning(false);

  if (applyFinishHit && _targetStrategy == ProjectileTargetStrategy::FinishAllTarget && _radar) {
    // The scan brings the list up to the place where the shot ended. With collision damage and
    // Penetration 1, the first living unit takes the hit, the next call returns false, and the
    // loop stops.
    _radar->Scan();
    for (size_t i = 0; i < _radar->LstTarget().size(); ++i) {
      if (!HitTarget(_radar->LstTarget()[i])) break;
    }
  } else if (applyFinishHit && _targetStrategy == ProjectileTargetStrategy::FinishOnlyTarget) {
    // No explosion from the hit itself, since the one below would then be a second.
    ApplyBounceFinishHit(GetCurrentFinishTarget(), false);
  }
  if (!Owner()->IsActive()) return;  // the hit has ended the battle
  if (_sound) _sound->PlayEnd();
  if (allowExplosion) SpawnConfiguredExplosion(Owner()->Position().XY(), _param.Direction);
  ShowWeaponAgain();
  if (_destroyDelay > 0) {
    _destroyTimer = _destroyDelay;
  } else if (TDObjectManager* manager = TDObjectManager::Instance()) {
    manager->ReturnProjectile(this);
  }
}

void Projectile::SpawnConfiguredExplosion(Vector2 position, Vector2 direction) {
  TDObjectManager* manager = TDObjectManager::Instance();
  if (!_data->CreateExplosion || !manager) return;
  if (Explosion* explosion = manager->CreateExplosion(_data->ExplosionId)) {
    explosion->Setup(this, position, direction);
  }
}

Unit* Projectile::GetCurrentFinishTarget() const {
  // Both must agree: _param.Target is cleared when the target is lost, though the flight may still
  // hold the unit.
  Unit* target = _param.Target && _fly ? _fly->Target() : nullptr;
  return target && target->IsAlive() ? target : nullptr;
}

void Projectile::ApplyBounceFinishHit(Unit* target, bool createExplosionOnHit) {
  if (!target || !target->IsAlive()) return;
  if (std::optional<DealDamageRuntime> runtime = CreateCollisionDamageRuntime(GetBounceDamageMultiplier())) {
    if (_sound) _sound->PlayHit();
    target->TakeDamage(*runtime);
  }
  // The explosion does not depend on collision damage, so a shot that has none can still explode
  // on its target.
  if (createExplosionOnHit) SpawnConfiguredExplosion(Owner()->Position().XY(), _param.Direction);
}

// The weapon that it hides ---------------------------------------------------------------------------------

void Projectile::OnEnableWeapon(bool enable) {
  if (!_weapon) return;
  // Remembers that this shot hid the weapon, so that only the shot that hid it shows it again.
  _hidesWeapon = !enable;
  _weapon->Owner()->SetActive(enable);
}

void Projectile::OnDisable() {
  if (!Owner()->IsActive()) ShowWeaponAgain();  // back in the pool
}

// However the shot ends. A weapon that has left its unit lies in its pool, and stays hidden there.
void Projectile::ShowWeaponAgain() {
  // The flag is cleared as it is read, so the finish and the later disabling can both call this
  // and only the first acts.
  if (!std::exchange(_hidesWeapon, false) || !_weapon || !_weapon->Unit()) return;
  const std::vector<engine::Ref<Weapon>>& weapons = _weapon->Unit()->Weapons();
  if (std::find(weapons.begin(), weapons.end(), _weapon.Get()) != weapons.end()) OnEnableWeapon(true);
}

// Bouncing -------------------------------------------------------------------------------------------------

bool Projectile::CanBounce() const {
  // Bouncing goes from target to target, so the shot must strike its flight's target, and both the
  // first flight and the bounce flight must be kinds that travel.
  const ProjectileBounceData& bounce = _data->Bounce;
  return CanUseBounce() && bounce.Enable && bounce.MaxBounceCount > 0 &&
         _targetStrategy == ProjectileTargetStrategy::FinishOnlyTarget &&
         IsPhysicalFlyType(_data->FlyConfigure.Type) && IsPhysicalFlyType(bounce.BounceFlyConfigure.Type);
}

float Projectile::GetBounceDamageMultiplier() const {
  // The first target takes full damage. With a multiplier of 0.5, the target after one bounce
  // takes 0.5 and after two 0.25.
  if (_currentBounceIndex == 0) return 1;
  return std::pow(std::max(_data->Bounce.DamageMultiplierPerBounce, 0.0f),
                  static_cast<float>(_currentBounceIndex));
}

void Projectile::AddBounceVisitedTarget(Unit* target) {
  if (std::find(_bounceVisitedTargets.begin(), _bounceVisitedTargets.end(), target) ==
      _bounceVisitedTargets.end()) {
    _bounceVisitedTargets.push_back(target);
  }
}

bool Projectile::TryHandleBounceOnFlyComplete() {
  if (!CanBounce()) return false;
  Unit* target = GetCurrentFinishTarget();
  if (!target) {
    // The target was lost on the way, so there is nobody to hit or to bounce from; only the
    // explosion may remain.
    FinishProjectile(false, _data->ExploseWhenFlyComplete);
    return true;
  }
  // Noted before the search for the next target, or the shot could bounce straight back to the
  // unit it has just hit.
  AddBounceVisitedTarget(target);
  ApplyBounceFinishHit(target, true);
  if (!Owner()->IsActive()) return true;  // the hit has ended the battle
  // This target has already had its hit and explosion, so the finish adds neither.
  if (!TryStartNextBounceSegment()) FinishProjectile(false, false);
  return true;
}

bool Projectile::TryStartNextBounceSegment() {
  const ProjectileBounceData& bounce = _data->Bounce;
  // The count is of jumps, not hits: with MaxBounceCount 2 the shot can strike three units, as the
  // index goes 0, 1, 2 and then stops here.
  if (_currentBounceIndex >= bounce.MaxBounceCount || !_weapon) return false;
  Vector2 position = Owner()->Position().XY();
  Unit* next = nullptr;
  if (!ProjectileBounceTargetFinder::TryFindNextTarget(_weapon->Radar(), position, bounce.SearchRange,
                                                       _bounceVisitedTargets, bounce.FindTargetStrategy,
                                                       next)) {
    return false;
  }

  // Raised before the new flight starts, so that the hit at its end uses the next power of the
  // damage multiplier.
  ++_currentBounceIndex;
  FlyTargetParam param;
  param.Target = next;
  param.StartPos = position;
  param.TargetPos = next->GetPosition();
  param.Direction = GetDirectionToTarget(position, param.TargetPos);
  StartFlySegment(bounce.BounceFlyConfigure, param);
  return true;
}

Vector2 Projectile::GetDirectionToTarget(Vector2 start, Vector2 target) const {
  // Units that stand within 0.01 of each other give no usable direction, since that squared is
  // 0.0001. The shot then keeps the direction of its last segment, and failing that points along
  // x, so the result always has length 1.
  for (Vector2 way : {target - start, _param.Direction}) {
    if (way.LengthSquared() > 0.0001f) return way.Normalized();
  }
  return {1, 0};
}

// ProjectileLightning --------------------------------------------------------------------------------------

void ProjectileLightning::Setup(std::shared_ptr<ProjectileData> data, const FlyTargetParam& param,
                                Unit* source, Weapon* weaponSource) {
  Projectile::Setup(std::move(data), param, source, weaponSource);
  Owner()->SetPosition(param.StartPos);
  // Both ends are placed once per shot, so the bolt's end stays at the target point even if the
  // unit walks away.
  if (_startObject) _startObject->SetPosition(param.StartPos);
  if (_endObject) _endObject->SetPosition(param.TargetPos);
}

// ProjectileBounceTargetFinder -----------------------------------------------------------------------------

bool ProjectileBounceTargetFinder::TryFindNextTarget(const Radar* radar, engine::Vector2 origin, float range,
                                                     const std::vector<Unit*>& excludedTargets,
                                                     FindTargetStrategy strategy, Unit*& nextTarget) {
  nextTarget = nullptr;
  if (range <= 0 || !radar) return false;

  float best = 0;
  int count = 0;
  UnitSearch search;
  for (const UnitList* units : radar->CandidateLists()) {
    for (Unit* unit : *units) {
      // Distances stay squared throughout, so a range of 3 is compared as 9.
      float distance = (unit->GetPosition() - origin).LengthSquared();
      if (!search.IsNew(*unit) || distance > range * range || !unit->IsTargetable()) continue;
      if (std::find(excludedTargets.begin(), excludedTargets.end(), unit) != excludedTargets.end()) continue;
      ++count;
      // Random needs no list of candidates: each one replaces the choice when its draw gives 0,
      // and the draw widens with the count, so later ones replace it less often.
      bool better = strategy == FindTargetStrategy::Random     ? engine::Random::Range(0, count) == 0
                    : strategy == FindTargetStrategy::Furthest ? distance > best
                                                               : distance < best;
      // The first candidate is taken whatever the comparison says, so the starting value of best
      // doesn't matter. On equal distances the earlier unit stays.
      if (nextTarget && !better) continue;
      nextTarget = unit;
      best = distance;
    }
  }
  return nextTarget != nullptr;
}

}  // namespace TD
