/*
 * Plays sounds by name and drops those that come too soon after the last one of the same name.
 * OnStart builds the lookup from the described groups; a name without a group is never held back.
 */
#include "TDFramework/Sounds/SoundEffectManager.h"

#include "engine/describe/Describe.h"
#include "engine/time/Time.h"
#include "frameworks/core/Audio/AudioManager.h"

namespace TD {

DESCRIBE(SoundGroup) {
  FIELDS(soundName, cooldown);
}
DESCRIBE(SoundEffectManager) {
  FIELDS(_soundGroups);
}

void SoundEffectManager::OnStart() {
  // The time of -999 lets the first sound through even at time 0, as 999 seconds exceed a usual
  // cooldown.
  for (const SoundGroup& group : _soundGroups) _throttles[group.soundName] = {group.cooldown, -999};
}

void SoundEffectManager::TryPlay(const std::string& soundName) {
  auto throttle = _throttles.find(soundName);
  if (throttle != _throttles.end()) {
    double now = engine::Time::Now();
    if (now - throttle->second.LastPlayTime < throttle->second.Cooldown) return;
    throttle->second.LastPlayTime = now;
  }
  if (Orvo::AudioManager* audio = Orvo::AudioManager::Instance()) audio->PlaySFX(soundName);
}

void SoundEffectManager::Play(const std::string& soundName) {
  SoundEffectManager* manager = soundName.empty() ? nullptr : Instance();
  if (manager) manager->TryPlay(soundName);
}

}  // namespace TD
