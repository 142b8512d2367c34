#pragma once

#include <optional>

#include "TDFramework/Core/TDObject.h"
#include "TDFramework/Damage/DealDamageData.h"
#include "TDFramework/Damage/DealDamageRuntime.h"

namespace TD {

class ExplosionSound;
class Radar;

// An area hit: once at a moment (collision damage), and again and again while it lasts (stay damage).
struct ExplosionData {
  float LifeTime = 1;
  float Range = 1;                  // its radius, and its size
  float StartDealDamageMoment = 0;  // seconds after it begins
  bool DealCollisionDamage = false;
  int Penetration = 0;  // most targets of the collision damage; 0: all
  DealDamageData CollisionDamage;
  float StayInterval = 0;  // 0: no stay damage
  DealDamageData StayDamage;
  DESCRIBED(ExplosionData)
};

// An area hit on all that its radar finds in its range.
class Explosion : public TDObject {
  COMPONENT(Explosion)
public:
  TextId GetPoolId() const override { return _id; }
  const ExplosionData& Data() const { return _data; }
  TD::Radar* Radar() const { return _radar; }

  // Starts it where a shot has ended, or for a weapon. It strikes whom their radar targets.
  void Setup(Projectile* projectile, engine::Vector2 pos, engine::Vector2 direction);
  void Setup(Weapon* weapon, const ExplosionData& data, engine::Vector2 pos, engine::Vector2 direction);
  // The common part of both; doesn't start it.
  virtual void Setup(const ExplosionData& data, engine::Vector2 pos, engine::Vector2 direction);
  void UpdateDt(float dt) override;
  void Delete();

private:
  void Begin(const TD::Radar* targets);
  void DealCollisionDamage();
  void DealStayDamage(float dt);

  TextId _id;
  ExplosionData _data;
  engine::Ref<TD::Radar> _radar;
  engine::Ref<ExplosionSound> _sound;
  bool _lockRotation = true;
  float _timer = 0;
  float _stayTimer = 0;
  bool _dealDamage = false;  // the collision damage was dealt
  std::optional<DealDamageRuntime> _colliderDamageRuntime, _stayDamageRuntime;
};

}  // namespace TD
