#pragma once

#include <array>
#include <memory>
#include <optional>
#include <vector>

#include "TDFramework/Core/TDObject.h"
#include "TDFramework/Damage/DealDamageRuntime.h"
#include "TDFramework/Damage/Explosion.h"
#include "TDFramework/Projectiles/ProjectileFly.h"

namespace engine {
class TrailRenderer;
}

namespace TD {

class ProjectileSound;
class Radar;
class Unit;

enum class FindTargetStrategy { Nearest, Random, Furthest };

// How a shot jumps on from the unit that it has hit.
struct ProjectileBounceData {
  bool Enable = false;
  int MaxBounceCount = 0;
  float SearchRange = 1;
  float DamageMultiplierPerBounce = 1;
  TD::FindTargetStrategy FindTargetStrategy = TD::FindTargetStrategy::Nearest;
  FlyConfigure BounceFlyConfigure{.StopAtTarget = true};
  DESCRIBED(ProjectileBounceData)
};

// What a weapon's shots do. The weapon shares its record with every projectile in the air.
struct ProjectileData {
  TD::FlyConfigure FlyConfigure;
  ProjectileBounceData Bounce;
  bool ExploseWhenFlyComplete = true;  // else it goes on until its life time ends
  float Size = 1;
  float LifeTime = 10;
  int Penetration = 1;  // most collision hits; 0: no limit
  bool DealCollisionDamage = false;
  DealDamageData CollisionDamage;
  float StayInterval = 0;  // 0: no stay damage
  DealDamageData StayDamage;
  bool CreateExplosion = false;
  TextId ExplosionId;
  ExplosionData Explosion;
  TextId AimEffectId;  // shown where it will land
  DESCRIBED(ProjectileData)
};

// ColliderEnter: every unit that enters the projectile's radar is hit. FinishOnlyTarget: the flight's target,
// when the flight ends. FinishAllTarget: everything in its radar then.
enum class ProjectileTargetStrategy { ColliderEnter, FinishOnlyTarget, FinishAllTarget };

// A shot. It flies, hits whom its strategy says, may bounce on, may explode, and goes back to its pool.
class Projectile : public TDObject {
  COMPONENT(Projectile)
public:
  TextId GetPoolId() const override { return _id; }
  const std::shared_ptr<ProjectileData>& Data() const { return _data; }  // a template's own, or the weapon's
  ProjectileTargetStrategy TargetStrategy() const { return _targetStrategy; }
  const FlyTargetParam& Param() const { return _param; }
  ProjectileFly* Fly() const { return _fly; }
  TD::Radar* Radar() const { return _radar; }
  ProjectileSound* Sound() const { return _sound; }
  const std::optional<DealDamageRuntime>& ColliderDamageRuntime() const { return _colliderDamageRuntime; }
  const std::optional<DealDamageRuntime>& StayDamageRuntime() const { return _stayDamageRuntime; }
  const std::optional<DealDamageRuntime>& ExplosionColliderDamageRuntime() const {
    return _explosionColliderDamageRuntime;
  }
  const std::optional<DealDamageRuntime>& ExplosionStayDamageRuntime() const {
    return _explosionStayDamageRuntime;
  }

  // Starts a shot; `data` is shared with whoever gives it.
  virtual void Setup(std::shared_ptr<ProjectileData> data, const FlyTargetParam& param, Unit* source,
                     Weapon* weaponSource);
  void UpdateDt(float dt) override;
  // Ends the shot where it is, with its last hit and its explosion.
  virtual void Explode() { FinishProjectile(true, true); }
  // One collision hit. False if the target is dead or the shot has hit as many as it may.
  virtual bool HitTarget(Unit* target);
  virtual void OnTargetEnter(Unit* unit);

  // A fresh hit for one target; none if the shot has no such damage.
  virtual std::optional<DealDamageRuntime> CreateCollisionDamageRuntime(float impactMultiplier) const;
  virtual std::optional<DealDamageRuntime> CreateExplosionCollisionDamageRuntime() const;
  virtual std::optional<DealDamageRuntime> CreateExplosionStayDamageRuntime() const;
  virtual engine::Vector2 GetDirectionToTarget(engine::Vector2 start, engine::Vector2 target) const;
  virtual void OnEnableWeapon(bool enable);

protected:
  void OnDisable() override;

  virtual void ConfigureRadar();
  virtual void ConfigureDamageRuntime(Unit* source, Weapon* weaponSource);
  virtual void EnsureFly(ProjectileFlyType type);
  virtual void StartFlySegment(const FlyConfigure& flyConfigure, const FlyTargetParam& param);
  virtual void OnFlyComplete();
  virtual bool TryHandleBounceOnFlyComplete();
  virtual bool TryStartNextBounceSegment();
  virtual void ApplyBounceFinishHit(Unit* target, bool createExplosionOnHit);
  virtual float GetBounceDamageMultiplier() const;
  virtual Unit* GetCurrentFinishTarget() const;
  virtual void AddBounceVisitedTarget(Unit* target);
  virtual bool CanBounce() const;
  virtual bool CanUseBounce() const { return true; }
  virtual void FinishProjectile(bool applyFinishHit, bool allowExplosion);
  virtual void SpawnConfiguredExplosion(engine::Vector2 position, engine::Vector2 direction);
  virtual void DealStayDamage(float dt);

private:
  void ShowWeaponAgain();

  TextId _id;
  ProjectileTargetStrategy _targetStrategy = ProjectileTargetStrategy::FinishOnlyTarget;
  engine::Ref<TD::Radar> _radar;
  std::shared_ptr<ProjectileData> _data;
  engine::Ref<ProjectileSound> _sound;
  engine::Ref<engine::TrailRenderer> _trail;
  float _destroyDelay = 0;

  // One flight object of each kind used so far. A flight that ends may start another one from within its own
  // call, so it must not be destroyed then.
  std::array<std::unique_ptr<ProjectileFly>, 8> _flights;
  ProjectileFly* _fly = nullptr;
  FlyTargetParam _param;
  float _timer = 0;
  float _stayTimer = 0;
  int _collisionCount = 0;
  float _destroyTimer = 0;
  engine::Ref<Weapon> _weapon;
  bool _hidesWeapon = false;
  bool _isListening = false;
  engine::Ref<Unit> _unitSource;
  std::optional<DealDamageRuntime> _colliderDamageRuntime, _stayDamageRuntime;
  std::optional<DealDamageRuntime> _explosionColliderDamageRuntime, _explosionStayDamageRuntime;
  std::vector<Unit*> _bounceVisitedTargets;
  int _currentBounceIndex = 0;
};

// A bolt that is drawn from its start to its target point. It never bounces.
class ProjectileLightning : public Projectile {
  COMPONENT(ProjectileLightning)
public:
  void Setup(std::shared_ptr<ProjectileData> data, const FlyTargetParam& param, Unit* source,
             Weapon* weaponSource) override;

protected:
  bool CanUseBounce() const override { return false; }

private:
  engine::Ref<engine::SceneObject> _startObject, _endObject;
};

struct ProjectileBounceTargetFinder {
  // The next unit for a shot that bounces from `origin`: one that the radar targets, within range, and not
  // excluded. False, and none, if there is none.
  static bool TryFindNextTarget(const Radar* radar, engine::Vector2 origin, float range,
                                const std::vector<Unit*>& excludedTargets, FindTargetStrategy strategy,
                                Unit*& nextTarget);
};

}  // namespace TD
