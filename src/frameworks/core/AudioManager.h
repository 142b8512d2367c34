#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/describe/Describe.h"
#include "engine/sound/AudioSource.h"
#include "engine/time/Routine.h"
#include "frameworks/core/Utils/Singleton.h"

namespace Orvo {

enum class AudioType { SFX, BGM };

// Sounds that code plays by a number.
enum class AudioName { TapButton = 50 };

// One sound that can be played by name.
struct AudioData {
  std::string audioName;
  AudioType type = AudioType::SFX;
  const engine::Sound* audioClip = nullptr;
  std::vector<const engine::Sound*> otherTakes;  // played in turns with the clip, at random
  float volume = 1;
  int priority = 128;      // 0 is the most important
  float spatialBlend = 0;  // 1: fades with the distance; only for sounds from a source of their own
  bool isLooping = false;
  bool playOnAwake = false;
  float lowersMusic = 0;  // seconds for which the music is quieter, so that a fanfare stands out
  DESCRIBED(AudioData)
};

// A list of sounds: assets/<...>/sounds/<name>.json.
struct AudioDatabase {
  std::string Name;
  std::vector<AudioData> database;

  static const AudioDatabase* FindAsset(std::string_view name);
  DESCRIBED(AudioDatabase)
};

// Names the lists that a game uses.
struct AudioDataManager {
  static constexpr const char* AUDIO_DATA_MANAGER_FILE_NAME = "AudioDataManager";
  std::vector<const AudioDatabase*> database;

  // None, with an error in the log, if the file is missing.
  static const AudioDataManager* Instance();
  DESCRIBED(AudioDataManager)
};

// Plays sounds and music by their names in the AudioDataManager. Both can be muted, which is remembered.
class AudioManager : public ManualSingletonMono<AudioManager> {
  COMPONENT(AudioManager)
public:
  static constexpr float TIME_TO_CHECK_IDLE_AUDIO_SOURCE = 5;  // seconds
  static constexpr int MAX_IDLE_AUDIO_SOURCE_CLEANUP_PER_PASS = 8;
  static constexpr const char* MUTE_MUSIC_KEY = "Orvo_MuteMusic";
  static constexpr const char* MUTE_SFX_KEY = "Orvo_MuteSFX";

  void PlaySFX(std::string_view audioName, float loudness = 1);
  // How loud sounds of a battle are; less behind a window.
  void SetFightVolume(float volume) { _fightVolume = volume; }
  float FightVolume() const { return _fightVolume; }
  // Plays on a source that the caller owns, without changing its clip. Only a source without one takes over
  // the sound's clip and settings.
  void PlaySoundFromSource(std::string_view audioName, engine::AudioSource* audioSource, bool isChangeSound);

  // Does nothing if it plays already, unless it is fading out: then it is back at once.
  void PlayMusic(std::string_view audioName);
  void StopMusic(std::string_view audioName);
  void PauseMusic(std::string_view audioName);
  void UnPauseMusic(std::string_view audioName);
  bool IsMusicPlaying(std::string_view audioName) const;
  const std::vector<std::string>& ListIsPlayingMusic() const { return _lstIsPlayingMusic; }

  // Only one fade-out and one fade-in can run. While one does, a second sound isn't faded but stopped or
  // played at once. A sound that is fading out can be faded in again.
  void FadeOut(std::string_view audioName, float duration);
  void FadeIn(std::string_view audioName, float duration);
  // Lowers the volume to a third for `duration` seconds; one sound at a time.
  void LowerVolume(std::string_view audioName, float duration);

  void MuteMusic(bool isMute);
  void MuteSfx(bool isMute);
  bool IsMuteMusic() const { return _isMuteMusic; }
  bool IsMuteSfx() const { return _isMuteSfx; }
  bool IsMuteAudio(AudioType type) const;

  // The first of that name, or none.
  const AudioData* GetAudioData(std::string_view audioName) const;
  // The source that plays a sound; none while it isn't needed.
  engine::AudioSource* GetAudioSource(std::string_view audioName) const;

protected:
  void OnInstanceWake() override;
  void OnUpdate() override;

private:
  struct Entry {
    AudioData data;
    engine::Ref<engine::AudioSource> source;
    float level;  // its volume, as fades have set it
    int lastTake = -1;
  };

  Entry* Find(std::string_view audioName);
  Entry* FindOrComplain(std::string_view audioName);
  Entry* FindMusicWithSource(std::string_view audioName);
  engine::AudioSource* CreateAudioSource(Entry& entry);
  // The only place that sets a source's volume: fades, lowering and muting all come together here.
  void ApplyVolume(Entry& entry);
  void SetLevel(Entry& entry, float level);
  const engine::Sound* NextTake(Entry& entry);
  bool IsListed(std::string_view audioName) const;
  void Stop(Entry& entry);
  engine::Routine RunFadeOut(Entry& entry, float duration);
  engine::Routine RunFadeIn(Entry& entry, float duration);
  void RemoveIdleSources();

  std::vector<Entry> _listAudioData;
  engine::TextMap<size_t> _firstOfName;
  std::vector<std::string> _lstIsPlayingMusic;
  engine::RandomGenerator _takes;  // its own generator, so that sounds never change what happens in the game
  bool _isMuteMusic = false, _isMuteSfx = false;
  float _fightVolume = 1;
  float _timeToCheckIdleAudioSource = 0;

  engine::RoutineHandle _fadeOut, _fadeIn;
  Entry *_fadesOut = nullptr, *_fadesIn = nullptr;
  Entry* _lowered = nullptr;
  double _timeToReset = 0;
};

}  // namespace Orvo
