/*
 * Plays the sounds of units, weapons, projectiles and explosions by name. Most go through
 * SoundEffectManager::Play(), which finds the manager and lets TryPlay() hold back names that
 * stand in a group. WalkSound goes straight to the AudioManager and keeps time with its own tick.
 */
#include "TDFramework/Scene/CombatSounds.h"

#include "engine/time/Time.h"
#include "engine/time/Wait.h"
#include "frameworks/core/AudioManager.h"

namespace TD {

DESCRIBE(SoundGroup) {
  FIELDS(soundName, cooldown);
}
DESCRIBE(SoundEffectManager) {
  FIELDS(_soundGroups);
}
DESCRIBE(SoundLoop) {
  FIELDS(Enable, Sound, Delay, LoopTime);
}
DESCRIBE(WalkSound) {
  FIELDS(_lstWalks, _walkTick);
}
DESCRIBE(UnitSound) {
  FIELDS(_appear, _takeDamage, _die, _idleSound, _walkSound);
}
DESCRIBE(WeaponSound) {
  FIELDS(_shoot);
}
DESCRIBE(ProjectileSound) {
  FIELDS(_start, _hit, _end, _soundLoop);
}
DESCRIBE(ExplosionSound) {
  FIELDS(_start);
}

void SoundEffectManager::OnStart() {
  // The time far in the past lets the first sound through at once. If a name stands in two groups,
  // the later one counts.
  for (const SoundGroup& group : _soundGroups) _throttles[group.soundName] = {group.cooldown, -999};
}

void SoundEffectManager::TryPlay(const std::string& soundName) {
  auto throttle = _throttles.find(soundName);
  if (throttle != _throttles.end()) {
    double now = engine::Time::Now();
    // With a cooldown of 0.1, a sound played at 2.00 is refused at 2.05 and heard again at 2.12. A
    // refused call doesn't move LastPlayTime, so steady calls can't silence a sound for good.
    // Names without a group skip this test.
    if (now - throttle->second.LastPlayTime < throttle->second.Cooldown) return;
    throttle->second.LastPlayTime = now;
  }
  if (Orvo::AudioManager* audio = Orvo::AudioManager::Instance())
    audio->PlaySFX(soundName, audio->FightVolume());
}

void SoundEffectManager::Play(const std::string& soundName) {
  SoundEffectManager* manager = soundName.empty() ? nullptr : Instance();
  if (manager) manager->TryPlay(soundName);
}

void SoundLoop::UpdateDt(float dt) {
  if (!Enable || Sound.empty()) return;
  _loopTimer += engine::Time::Delta();
  if (!_hasStartedLoop) {
    if (_loopTimer < Delay) return;
    _hasStartedLoop = true;
    // A full timer makes the next update play the first sound, instead of waiting LoopTime on top
    // of Delay.
    _loopTimer = LoopTime;
  } else if (_loopTimer >= LoopTime) {
    _loopTimer = 0;
    SoundEffectManager::Play(Sound);
  }
}

void SoundLoop::Reset() {
  _loopTimer = 0;
  _hasStartedLoop = false;
}

void WalkSound::UpdateDt(float dt) {
  // This also protects the index and the remainder below, which need at least one sound.
  if (_lstWalks.empty()) return;
  _walkTimer += dt;
  if (_walkTimer <= _walkTick) return;
  _walkTimer = 0;
  if (Orvo::AudioManager* audio = Orvo::AudioManager::Instance())
    audio->PlaySFX(_lstWalks[_stepWalk], audio->FightVolume());
  _stepWalk = (_stepWalk + 1) % _lstWalks.size();
}

// The next walk begins with the first sound, after a full tick.
void WalkSound::Reset() {
  _walkTimer = 0;
  _stepWalk = 0;
}

void UnitSound::PlayAppear() {
  SoundEffectManager::Play(_appear);
}
void UnitSound::PlayTakeDamage() {
  SoundEffectManager::Play(_takeDamage);
}
void UnitSound::PlayDie() {
  SoundEffectManager::Play(_die);
}
void WeaponSound::PlayShoot() {
  SoundEffectManager::Play(_shoot);
}
void ProjectileSound::PlayStart() {
  SoundEffectManager::Play(_start);
}
void ProjectileSound::PlayHit() {
  SoundEffectManager::Play(_hit);
}
void ProjectileSound::PlayEnd() {
  SoundEffectManager::Play(_end);
}
void ExplosionSound::PlayStart() {
  SoundEffectManager::Play(_start);
}

}  // namespace TD
