/*
 * Plays sounds through the shared mixer and looks up the Sound assets they come from. A source
 * remembers the mixer's voice ids with each voice's own volume, so that later changes of volume,
 * mute or pause reach everything it has started. Looked-up sounds are cached by name, failures
 * included.
 */
#include "engine/sound/AudioSource.h"

#include <fmt/format.h>

#include <algorithm>
#include <limits>
#include <memory>

#include "engine/base/Log.h"
#include "engine/base/ProcessState.h"
#include "engine/base/Text.h"
#include "engine/data/Assets.h"
#include "engine/inner/Page.h"
#include "engine/inner/SoundMixer.h"

namespace engine {

DESCRIBE(AudioSource) {
  FIELDS(_clip, _volume, _pan, _muted, _loops, _playOnWake, _priority);
}

namespace {

TextMap<std::unique_ptr<Sound>> sounds;  // none for those that can't be played
void StopAll() {
  SoundMixer::Get().Forget();
}
// The mixer has to forget first, since Play handed it references to the sounds destroyed here.
const AssetState forgetSounds([] {
  StopAll();
  sounds.clear();
});
// Drops only the failed lookups, so that they are tried and logged again; loaded sounds stay.
const ProcessState forgetMissingSounds([] {
  StopAll();
  std::erase_if(sounds, [](const auto& entry) { return !entry.second; });
});

SoundMixer& Mixer() {
  return SoundMixer::Get();
}

}  // namespace

const Sound* Sound::FindAsset(std::string_view name) {
  if (auto known = sounds.find(name); known != sounds.end()) return known->second.get();
  // The entry is made before loading and stays null on failure, so the next request answers null
  // without another read or log line.
  std::unique_ptr<Sound>& sound = sounds[std::string(name)];
  auto found = std::make_unique<Sound>();
  found->Name = name;
  std::string reason = "there is no such sound";
  std::optional<std::string> bytes = Assets::ReadText(found->File());
  if (Page::IsHere && bytes && bytes->empty()) {  // the page is still fetching this song
    found->Length = std::numeric_limits<float>::infinity();
    sound = std::move(found);
  } else if (std::unique_ptr<SoundFile> file = bytes ? SoundFile::Open(std::move(*bytes), reason) : nullptr) {
    found->Length = file->Length();
    sound = std::move(found);
  } else {
    Log::Error(fmt::format("{}: {}", found->File(), reason));
  }
  return sound.get();
}

void AudioSource::SetVolume(float volume) {
  _volume = volume;
  ShowVolume();
}
void AudioSource::SetMuted(bool muted) {
  _muted = muted;
  ShowVolume();
}
void AudioSource::ShowVolume() {
  // A source at 0.5 with a one-shot at 0.5 gives 0.25.
  for (const Voice& voice : _voices) Mixer().SetVolume(voice.Id, _muted ? 0 : _volume * voice.Volume, _pan);
}

void AudioSource::Play() {
  if (_clipVoice) Mixer().Stop(_clipVoice);
  // Lifts the pause from the whole source, so paused one-shots go on too.
  Unpause();
  _clipVoice = Start(_clip, 1, false);
}
void AudioSource::PlayOneShot(const Sound* sound, float volume) {
  Start(sound, volume, true);
}

// Answers the voice id, or 0 without a sound, which Play takes as no clip voice. Effects never
// loop, even if the source does.
int AudioSource::Start(const Sound* sound, float volume, bool isEffect) {
  if (!sound) return 0;
  // Finished voices are dropped here, which keeps the list from growing with every one-shot.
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
