#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "engine/describe/Describe.h"
#include "engine/scene/SceneObject.h"
#include "frameworks/core/Utils/Singleton.h"

// The sounds of a battle.

namespace TD {

// A sound that is heard at most once in `cooldown` seconds of game time.
struct SoundGroup {
  std::string soundName;
  float cooldown = 0.1f;
  DESCRIBED(SoundGroup)
};

// Plays combat sounds by name. Those that many objects make at once stand in a group.
class SoundEffectManager : public Orvo::ManualSingletonMono<SoundEffectManager> {
  COMPONENT(SoundEffectManager)
public:
  void TryPlay(const std::string& soundName);
  // The same for things in a battle without a manager: silent. An empty name is silent too.
  static void Play(const std::string& soundName);

protected:
  void OnStart() override;

private:
  struct Throttle {
    float Cooldown;
    double LastPlayTime;
  };
  std::vector<SoundGroup> _soundGroups;
  std::unordered_map<std::string, Throttle> _throttles;
};

// A sound that repeats after a delay, in game time.
struct SoundLoop {
  bool Enable = false;
  std::string Sound;
  float Delay = 0;     // seconds before the first
  float LoopTime = 0;  // seconds between two
  DESCRIBED(SoundLoop)

  void UpdateDt(float dt);
  void Reset();

private:
  float _loopTimer = 0;
  bool _hasStartedLoop = false;
};

// Step sounds, one after the other.
struct WalkSound {
  DESCRIBED(WalkSound)
public:
  void UpdateDt(float dt);
  void Reset();

private:
  std::vector<std::string> _lstWalks;
  float _walkTick = 0.1f;  // seconds between steps
  float _walkTimer = 0;
  size_t _stepWalk = 0;
};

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
