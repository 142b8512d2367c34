/*
 * Times two kinds of repeating sound. A SoundLoop waits for its delay and then goes through
 * SoundEffectManager, so group cooldowns apply; a WalkSound steps through a list and calls the
 * audio manager directly, without them.
 */
#include "TDFramework/Sounds/SoundLoop.h"

#include "TDFramework/Sounds/SoundEffectManager.h"
#include "engine/time/Time.h"
#include "engine/time/Wait.h"
#include "frameworks/core/Audio/AudioManager.h"

namespace TD {

DESCRIBE(SoundLoop) {
  FIELDS(Enable, Sound, Delay, LoopTime);
}
DESCRIBE(WalkSound) {
  FIELDS(_lstWalks, _walkTick);
}

void SoundLoop::UpdateDt(float dt) {
  if (!Enable || Sound.empty()) return;
  _loopTimer += engine::Time::Delta();
  if (!_hasStartedLoop) {
    if (_loopTimer < Delay) return;
    _hasStartedLoop = true;
    // A full timer makes the next update play the first sound, rather than one LoopTime later.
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
  if (_lstWalks.empty()) return;
  _walkTimer += dt;
  if (_walkTimer <= _walkTick) return;
  _walkTimer = 0;
  if (Orvo::AudioManager* audio = Orvo::AudioManager::Instance()) audio->PlaySFX(_lstWalks[_stepWalk]);
  // Wraps around: three sounds play as 0, 1, 2, 0.
  _stepWalk = (_stepWalk + 1) % _lstWalks.size();
}

void WalkSound::Reset() {
  _walkTimer = 0;
  _stepWalk = 0;
}

}  // namespace TD
