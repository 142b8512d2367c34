#pragma once

#include "TDFramework/Sounds/SoundLoop.h"
#include "engine/scene/SceneObject.h"

namespace TD {

// The sounds of the things in a battle, by name. An empty name is silent.

class UnitSound : public engine::Component {
  COMPONENT(UnitSound)
public:
  TD::WalkSound& WalkSound() { return _walkSound; }

  virtual void UpdateDt(float dt) {}
  void PlayIdle(float dt) { _idleSound.UpdateDt(dt); }  // every frame that it stands
  void PlayWalk(float dt) { _walkSound.UpdateDt(dt); }  // every frame that it walks
  void PlayAppear();
  void PlayTakeDamage();
  void PlayDie();

private:
  std::string _appear, _takeDamage, _die;
  SoundLoop _idleSound;
  TD::WalkSound _walkSound;
};

class WeaponSound : public engine::Component {
  COMPONENT(WeaponSound)
public:
  void PlayShoot();

private:
  std::string _shoot;
};

class ProjectileSound : public engine::Component {
  COMPONENT(ProjectileSound)
public:
  void PlayStart();
  void PlayHit();
  void PlayEnd();
  void UpdateDt(float dt) { _soundLoop.UpdateDt(dt); }

protected:
  void OnEnable() override { _soundLoop.Reset(); }

private:
  std::string _start, _hit, _end;
  SoundLoop _soundLoop;  // while it flies
};

class ExplosionSound : public engine::Component {
  COMPONENT(ExplosionSound)
public:
  void PlayStart();

private:
  std::string _start;
};

}  // namespace TD
