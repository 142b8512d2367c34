/*
 * Forwards each combat event to SoundEffectManager::Play, which drops empty names and applies the
 * cooldown of the name's group. Units that share a sound name therefore share its cooldown too.
 * The idle, walk and flight sounds don't pass through these methods; their loop objects are
 * updated with a time step instead.
 */
#include "TDFramework/Sounds/CombatSounds.h"

#include "TDFramework/Sounds/SoundEffectManager.h"

namespace TD {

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
