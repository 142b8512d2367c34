/*
 * Plays effects and music by name. On waking it copies the sounds of all lists into entries, which
 * the other methods then find through an index of names. An entry gets its audio source when it
 * first needs one, and OnUpdate() destroys idle ones from time to time, so an entry's source can
 * be null between calls. Each entry keeps its own level, and ApplyVolume() turns that into the
 * source's volume, with mute and lowering on top. Fades are routines that move the level frame by
 * frame, one fade in and one fade out at a time.
 */
#include "frameworks/core/AudioManager.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/data/Store.h"
#include "engine/graphics/Camera.h"
#include "engine/time/Time.h"
#include "frameworks/core/Utils/AssetLoader.h"

namespace Orvo {

using engine::AudioSource;

DESCRIBE(AudioData) {
  FIELDS(audioName, type, audioClip, otherTakes, volume, priority, spatialBlend, isLooping, playOnAwake,
         lowersMusic);
}
DESCRIBE(AudioDatabase) {
  FIELDS(Name, database);
}
DESCRIBE(AudioDataManager) {
  FIELDS(database);
}
DESCRIBE(AudioManager) {}

namespace {

// By how much a fade changes the volume in this frame.
float FadeStep(float duration) {
  // With frames of 0.02 seconds, a fade of 2 seconds moves by 0.01 a frame. Without a duration one
  // step of 1 covers the whole range.
  return duration > 0 ? engine::Time::Delta() / duration : 1;
}

// 1 near the camera; from there on a sound that `blend` ties to its place fades, and ends at 50 units.
float LoudnessAt(engine::Vector3 place, float blend) {
  const engine::Camera* camera = engine::Camera::Main();
  if (!camera) return 1;
  float distance = engine::Vector2::Distance(place.XY(), camera->Owner()->Position().XY());
  // At a distance of 25.5 half of the 49 units are used up: a blend of 1 gives 0.5, a blend of 0.5
  // gives 0.75, and a blend of 0 stays at 1.
  return engine::Lerp(1, 1 - engine::Clamp01((distance - 1) / 49), blend);
}

}  // namespace

const AudioDatabase* AudioDatabase::FindAsset(std::string_view name) {
  return FindDataAsset<AudioDatabase>("sounds/" + std::string(name));
}

const AudioDataManager* AudioDataManager::Instance() {
  const std::string name = AUDIO_DATA_MANAGER_FILE_NAME;
  const AudioDataManager* asset = FindDataAsset<AudioDataManager>("sounds/" + name);
  if (!asset) engine::Log::Error("Cannot load audiodatamanager " + name);
  return asset;
}

void AudioManager::OnInstanceWake() {
  _isMuteMusic = engine::Store::GetInt(MUTE_MUSIC_KEY) == 1;
  _isMuteSfx = engine::Store::GetInt(MUTE_SFX_KEY) == 1;

  const AudioDataManager* manager = AudioDataManager::Instance();
  if (!manager) return;
  for (const AudioDatabase* database : manager->database) {
    if (!database) continue;
    for (const AudioData& data : database->database) {
      // The size before push_back is the index of the entry about to be added. If a name comes
      // twice, the first one keeps it, and the later entry can't be found by name.
      _firstOfName.try_emplace(data.audioName, _listAudioData.size());
      _listAudioData.push_back({data, nullptr, data.volume});
    }
  }

  // From here on entries must stay where they are, because `_lowered`, `_fadesIn` and `_fadesOut`
  // point at them.
  for (Entry& entry : _listAudioData) {
    if (!entry.data.playOnAwake) continue;
    AudioSource* source = CreateAudioSource(entry);
    source->SetMuted(IsMuteAudio(entry.data.type));
    source->Play();
  }
}

// Looking up ------------------------------------------------------------------------------------------------

AudioManager::Entry* AudioManager::Find(std::string_view audioName) {
  auto found = _firstOfName.find(audioName);
  return found == _firstOfName.end() ? nullptr : &_listAudioData[found->second];
}

AudioManager::Entry* AudioManager::FindOrComplain(std::string_view audioName) {
  Entry* entry = Find(audioName);
  if (!entry) engine::Log::Error(fmt::format("Sound name{}not found!", audioName));
  return entry;
}

AudioManager::Entry* AudioManager::FindMusicWithSource(std::string_view audioName) {
  Entry* entry = FindOrComplain(audioName);
  // Effects give null here, and so does music that has no source at the moment.
  return entry && entry->data.type == AudioType::BGM && entry->source ? entry : nullptr;
}

const AudioData* AudioManager::GetAudioData(std::string_view audioName) const {
  auto found = _firstOfName.find(audioName);
  return found == _firstOfName.end() ? nullptr : &_listAudioData[found->second].data;
}

AudioSource* AudioManager::GetAudioSource(std::string_view audioName) const {
  auto found = _firstOfName.find(audioName);
  return found == _firstOfName.end() ? nullptr : _listAudioData[found->second].source.Get();
}

// Sources ---------------------------------------------------------------------------------------------------

AudioSource* AudioManager::CreateAudioSource(Entry& entry) {
  auto* source = Owner()->AddComponent<AudioSource>();
  source->SetClip(entry.data.audioClip);
  source->SetPlayOnWake(entry.data.playOnAwake);
  source->SetPriority(entry.data.priority);
  source->SetLoops(entry.data.isLooping);
  // Set before ApplyVolume(), which does nothing for an entry without a source.
  entry.source = source;
  ApplyVolume(entry);
  return source;
}

void AudioManager::ApplyVolume(Entry& entry) {
  if (!entry.source) return;
  bool silent = _isMuteMusic && entry.data.type == AudioType::BGM;
  // Muted music plays on at volume 0, and since the level is kept, it comes back as loud as it
  // was. The lowered entry gets a third: a level of 0.6 is heard as 0.2.
  entry.source->SetVolume(silent ? 0 : &entry == _lowered ? entry.level / 3 : entry.level);
}

void AudioManager::SetLevel(Entry& entry, float level) {
  entry.level = std::clamp(level, 0.0f, entry.data.volume);
  ApplyVolume(entry);
}

void AudioManager::OnUpdate() {
  if (_lowered && engine::Time::Now() >= _timeToReset) {
    // `_lowered` is cleared before the call, or ApplyVolume() would still divide the level by
    // three.
    ApplyVolume(*std::exchange(_lowered, nullptr));
  }
  _timeToCheckIdleAudioSource += engine::Time::Delta();
  if (_timeToCheckIdleAudioSource > TIME_TO_CHECK_IDLE_AUDIO_SOURCE) {
    RemoveIdleSources();
    _timeToCheckIdleAudioSource = 0;
  }
}

void AudioManager::RemoveIdleSources() {
  int removed = 0;
  for (Entry& entry : _listAudioData) {
    if (!entry.source || entry.source->IsPlaying()) continue;
    engine::Destroy(entry.source.Get());
    // With the reference cleared, the next play creates a new source.
    entry.source = nullptr;
    // The rest waits for the next pass, which spreads the work over time.
    if (++removed == MAX_IDLE_AUDIO_SOURCE_CLEANUP_PER_PASS) return;
  }
}

// Effects ---------------------------------------------------------------------------------------------------

const engine::Sound* AudioManager::NextTake(Entry& entry) {
  int others = static_cast<int>(entry.data.otherTakes.size());
  if (others == 0) return entry.data.audioClip;
  // Any but the last one.
  int take = _takes.Range(0, entry.lastTake < 0 ? others + 1 : others);
  // Without the last take one number fewer is drawn, and those from the last take on move up by
  // one. With takes 0 to 2 and 1 played last, a draw of 0 stays 0 and a draw of 1 becomes 2.
  if (entry.lastTake >= 0 && take >= entry.lastTake) ++take;
  entry.lastTake = take;
  // Take 0 is the clip itself, so the others are shifted by one: take 2 is otherTakes[1].
  return take == 0 ? entry.data.audioClip : entry.data.otherTakes[static_cast<size_t>(take - 1)];
}

void AudioManager::PlaySFX(std::string_view audioName, float loudness) {
  if (_isMuteSfx || audioName.empty() || loudness <= 0) return;
  Entry* entry = Find(audioName);
  if (!entry) {
    engine::Log::Warning(fmt::format("Sound name{}not found!", audioName));
    return;
  }
  AudioSource* source = entry->source ? entry->source.Get() : CreateAudioSource(*entry);
  source->PlayOneShot(NextTake(*entry), loudness);
  if (entry->data.lowersMusic > 0) {
    // LowerVolume() holds one entry at a time, so of several listed pieces only the first that has
    // a source gets quieter.
    for (const std::string& music : _lstIsPlayingMusic) LowerVolume(music, entry->data.lowersMusic);
  }
}

void AudioManager::PlaySoundFromSource(std::string_view audioName, AudioSource* audioSource,
                                       bool isChangeSound) {
  if (_isMuteSfx || audioName.empty() || !audioSource) return;
  if (!audioSource->Clip() || isChangeSound) {
    Entry* entry = FindOrComplain(audioName);
    if (!entry) return;
    // A source that brings its own clip keeps its settings; only an empty one is set up from the
    // entry.
    if (!audioSource->Clip()) {
      audioSource->SetClip(entry->data.audioClip);
      audioSource->SetVolume(entry->data.volume);
      audioSource->SetPriority(entry->data.priority);
      audioSource->SetPlayOnWake(entry->data.playOnAwake);
    }
  }

  const AudioData* data = GetAudioData(audioName);
  // A source with its own clip may be played under a name that is not in the lists. It then plays
  // at full loudness wherever it is.
  float loudness = data ? LoudnessAt(audioSource->Owner()->Position(), data->spatialBlend) : 1;
  audioSource->PlayOneShot(audioSource->Clip(), loudness);
}

// Music -----------------------------------------------------------------------------------------------------

void AudioManager::PlayMusic(std::string_view audioName) {
  if (audioName.empty()) return;
  Entry* entry = FindOrComplain(audioName);
  if (!entry) return;
  bool fadesOut = _fadeOut.IsRunning() && _fadesOut == entry;
  // Music that is fading out is caught in place: the fade stops, the level goes back up and the
  // clip plays on without a restart.
  if (fadesOut) _fadeOut.Stop();
  AudioSource* source = entry->source ? entry->source.Get() : CreateAudioSource(*entry);
  bool isPlaying = source->IsPlaying();
  if (isPlaying && !fadesOut) return;
  // A fade that was cut short may have left the level low, so it is reset before the music starts.
  SetLevel(*entry, entry->data.volume);
  if (isPlaying) return;
  source->Play();
  // Stop() takes a name off the list, but a clip that ends by itself does not, so the name may
  // still be there.
  if (!IsListed(audioName)) _lstIsPlayingMusic.emplace_back(audioName);
}

void AudioManager::Stop(Entry& entry) {
  if (entry.source) entry.source->Stop();
  std::erase(_lstIsPlayingMusic, entry.data.audioName);
}

void AudioManager::StopMusic(std::string_view audioName) {
  if (Entry* entry = FindMusicWithSource(audioName)) Stop(*entry);
}
void AudioManager::PauseMusic(std::string_view audioName) {
  if (Entry* entry = FindMusicWithSource(audioName)) entry->source->Pause();
}
void AudioManager::UnPauseMusic(std::string_view audioName) {
  if (Entry* entry = FindMusicWithSource(audioName)) entry->source->Unpause();
}

bool AudioManager::IsListed(std::string_view audioName) const {
  return std::find(_lstIsPlayingMusic.begin(), _lstIsPlayingMusic.end(), audioName) !=
         _lstIsPlayingMusic.end();
}

bool AudioManager::IsMusicPlaying(std::string_view audioName) const {
  const AudioSource* source = GetAudioSource(audioName);
  // Being listed is not enough, as paused or ended music stays on the list.
  return IsListed(audioName) && source && source->IsPlaying();
}

// Volume ----------------------------------------------------------------------------------------------------

void AudioManager::MuteMusic(bool isMute) {
  _isMuteMusic = isMute;
  engine::Store::SetInt(MUTE_MUSIC_KEY, isMute);
  // Also reaches music that is playing now. Effects are not changed by this, since ApplyVolume()
  // silences only music.
  for (Entry& entry : _listAudioData) ApplyVolume(entry);
}

void AudioManager::MuteSfx(bool isMute) {
  _isMuteSfx = isMute;
  engine::Store::SetInt(MUTE_SFX_KEY, isMute);
  for (Entry& entry : _listAudioData) {
    if (entry.data.type == AudioType::SFX && entry.source) entry.source->SetMuted(isMute);
  }
}

bool AudioManager::IsMuteAudio(AudioType type) const {
  return type == AudioType::BGM ? _isMuteMusic : type == AudioType::SFX && _isMuteSfx;
}

void AudioManager::LowerVolume(std::string_view audioName, float duration) {
  // A second call during this time neither lowers another entry nor makes the first one last
  // longer.
  if (_lowered) return;
  Entry* entry = FindOrComplain(audioName);
  if (!entry || !entry->source) return;
  _lowered = entry;
  _timeToReset = engine::Time::Now() + duration;
  ApplyVolume(*entry);
}

void AudioManager::FadeOut(std::string_view audioName, float duration) {
  Entry* entry = FindOrComplain(audioName);
  if (!entry) return;
  if (_fadeOut.IsRunning()) {
    engine::Log::Info(fmt::format("Could not handle two fade outs at once : {0} , {1}! Stopped the music {0}",
                                  audioName, _fadesOut->data.audioName));
    StopMusic(audioName);
    return;
  }
  // Otherwise both routines would move the same level in opposite directions.
  if (_fadeIn.IsRunning() && _fadesIn == entry) _fadeIn.Stop();
  _fadesOut = entry;
  _fadeOut = StartRoutine(RunFadeOut(*entry, duration));
}

engine::Routine AudioManager::RunFadeOut(Entry& entry, float duration) {
  // This looks at the source's volume and not at the level, so muted music, whose volume is 0, is
  // stopped without a fade.
  while (entry.source && entry.source->Volume() > 0) {
    SetLevel(entry, entry.level - FadeStep(duration));
    if (entry.source->Volume() > 0) co_await engine::NextFrame();
  }
  Stop(entry);
  // Comes after Stop(), so that the full level is not given to a source that still plays.
  SetLevel(entry, entry.data.volume);  // for the next time
  // The routine counts as running for this time too, and until it ends FadeOut() stops other music
  // at once instead of fading it.
  co_await engine::Seconds(duration);
}

void AudioManager::FadeIn(std::string_view audioName, float duration) {
  Entry* entry = FindOrComplain(audioName);
  if (!entry) return;
  if (!entry->source) CreateAudioSource(*entry);
  if (_fadeOut.IsRunning() && _fadesOut == entry) {
    // The level stays where the fade out left it, and RunFadeIn() raises it from there.
    _fadeOut.Stop();
  } else if (entry->source->IsPlaying()) {
    return;
  }

  if (_fadeIn.IsRunning()) {
    engine::Log::Info(fmt::format("Could not handle two fade ins at once: {0} , {1}! Played the music {0}",
                                  audioName, _fadesIn->data.audioName));
    StopMusic(audioName);
    // Stopped first, because PlayMusic() leaves music alone that is already playing.
    PlayMusic(audioName);
    return;
  }
  _fadesIn = entry;
  _fadeIn = StartRoutine(RunFadeIn(*entry, duration));
}

engine::Routine AudioManager::RunFadeIn(Entry& entry, float duration) {
  if (!entry.source->IsPlaying()) {  // else it was fading out, and goes up again from there
    SetLevel(entry, 0);
    entry.source->Play();
  }
  if (_isMuteMusic) {
    // There is nothing to hear, so the level goes straight to its end and is right when the music
    // is unmuted.
    SetLevel(entry, entry.data.volume);
    co_return;
  }
  // The level is compared here, not the source's volume, which stays lower while the music is
  // muted or lowered. SetLevel() clamps to the entry's volume, so the last step meets it exactly
  // and the loop ends.
  while (entry.source && entry.level < entry.data.volume) {
    SetLevel(entry, entry.level + FadeStep(duration));
    if (entry.level < entry.data.volume) co_await engine::NextFrame();
  }
  co_await engine::Seconds(duration);
}

}  // namespace Orvo
