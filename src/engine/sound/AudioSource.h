#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/SceneObject.h"

// Sounds, and what plays them.

namespace engine {

// The sound device. Without one everything works silently, and how far a sound has played is counted by real
// time.
class Audio {
public:
  static void Open();
  static void Close();
  static void Update();  // once a frame
  static void SetSuspended(bool suspended);
  // Writes all sounds into files in this folder instead of playing them, in step with the game's clock.
  static bool Record(const std::filesystem::path& folder);
  static void StopRecording();
  // How many sounds are heard now. There are at most 32: less important and older ones give way. Of many
  // equal sounds that start together only a few are played.
  static int VoiceCount();
};

// A sound file: assets/<...>/sounds/<name>.ogg. Long ones (music) are streamed and loop without a gap. Short
// ones are decoded beside the game when they are first played, and kept for a while.
struct Sound {
  std::string Name;
  float Length = 0;  // seconds
  std::string File() const { return "sounds/" + Name + ".ogg"; }

  // None, logged once, if there is no such sound or it can't be read.
  static const Sound* FindAsset(std::string_view name);
};

// Plays one clip, and any number of effects over it. Switching it off stops them.
class AudioSource : public Component {
  COMPONENT(AudioSource)
public:
  const Sound* Clip() const { return _clip; }
  void SetClip(const Sound* clip) { _clip = clip; }
  float Volume() const { return _volume; }
  void SetVolume(float volume);
  bool Muted() const { return _muted; }
  void SetMuted(bool muted);  // it plays on silently
  bool Loops() const { return _loops; }
  void SetLoops(bool loops) { _loops = loops; }  // from the next Play on
  int Priority() const { return _priority; }     // 0 is the most important
  void SetPriority(int priority) { _priority = priority; }
  void SetPlayOnWake(bool play) { _playOnWake = play; }

  void Play();  // from the beginning
  // Plays a sound on top of the clip, at this source's volume times `volume`.
  void PlayOneShot(const Sound* sound, float volume = 1);
  void Stop();
  void Pause();
  void Unpause();
  bool IsPlaying() const;  // the clip or any one-shot still sounds; false while paused

protected:
  void OnWake() override;
  void OnDisable() override;

private:
  struct Voice {
    int Id;
    float Volume;
  };
  int Start(const Sound* sound, float volume, bool isEffect);
  void ShowVolume();

  const Sound* _clip = nullptr;
  float _volume = 1;
  float _pan = 0;  // -1 left to 1 right
  bool _muted = false, _loops = false, _playOnWake = false, _paused = false;
  int _priority = 128;
  int _clipVoice = 0;
  std::vector<Voice> _voices;
};

}  // namespace engine
