#include "engine/sound/AudioSource.h"

#include <algorithm>

#include "engine/sound/Sound.h"
#include "engine/sound/SoundMixer.h"

namespace engine {

DESCRIBE(AudioSource) {
  FIELDS(_clip, _volume, _pan, _muted, _loops, _playOnWake, _priority);
}

namespace {
SoundMixer& Mixer() {
  return SoundMixer::Get();
}
}  // namespace

void AudioSource::SetVolume(float volume) {
  _volume = volume;
  ShowVolume();
}
void AudioSource::SetMuted(bool muted) {
  _muted = muted;
  ShowVolume();
}
void AudioSource::ShowVolume() {
  for (const Voice& voice : _voices) Mixer().SetVolume(voice.Id, _muted ? 0 : _volume * voice.Volume, _pan);
}

void AudioSource::Play() {
  if (_clipVoice) Mixer().Stop(_clipVoice);
  Unpause();
  _clipVoice = Start(_clip, 1, false);
}
void AudioSource::PlayOneShot(const Sound* sound, float volume) {
  Start(sound, volume, true);
}

int AudioSource::Start(const Sound* sound, float volume, bool isEffect) {
  if (!sound) return 0;
  std::erase_if(_voices, [](const Voice& voice) { return !Mixer().IsPlaying(voice.Id); });
  int id =
      Mixer().Play(*sound, {_muted ? 0 : _volume * volume, _pan, _priority, _loops && !isEffect, isEffect});
  _voices.push_back({id, volume});
  return id;
}

void AudioSource::Stop() {
  for (const Voice& voice : _voices) Mixer().Stop(voice.Id);
  _voices.clear();
  _paused = false;
}
void AudioSource::Pause() {
  _paused = true;
  for (const Voice& voice : _voices) Mixer().SetPaused(voice.Id, true);
}
void AudioSource::Unpause() {
  _paused = false;
  for (const Voice& voice : _voices) Mixer().SetPaused(voice.Id, false);
}
bool AudioSource::IsPlaying() const {
  return !_paused &&
         std::any_of(_voices.begin(), _voices.end(), [](const Voice& v) { return Mixer().IsPlaying(v.Id); });
}

void AudioSource::OnWake() {
  if (_playOnWake) Play();
}
void AudioSource::OnDisable() {
  Stop();
}

}  // namespace engine
