#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace engine {

// A sound file: assets/<...>/sounds/<name>.ogg. Effects are decoded when first played, music is streamed.
struct Sound {
  std::string Name;
  std::string Path;
  mutable float Length = 0;  // seconds, once it was opened

  static const Sound* FindAsset(std::string_view name);
};

// Plays one clip, and any number of effects over it.
class AudioSource : public Component {
  COMPONENT(AudioSource)
public:
  const Sound* Clip() const { return _clip; }
  void SetClip(const Sound* clip) { _clip = clip; }
  float Volume() const { return _volume; }
  void SetVolume(float volume);
  bool Muted() const { return _muted; }
  void SetMuted(bool muted);  // goes on silently
  bool Loops() const { return _loops; }
  void SetLoops(bool loops) { _loops = loops; }
  int Priority() const { return _priority; }  // 0 is the most important
  void SetPriority(int priority) { _priority = priority; }
  void SetPlayOnWake(bool play) { _playOnWake = play; }
  void SetStereoPan(float pan);  // -1 left to 1 right

  void Play();
  // On top of what plays; at this source's volume times `volume`.
  void PlayOneShot(const Sound* sound, float volume = 1);
  void Stop();
  void Pause();
  void Unpause();
  bool IsPlaying() const;  // the clip or any one-shot still sounds; false while paused

protected:
  void OnWake() override;
  void OnDisable() override;

private:
  const Sound* _clip = nullptr;
  float _volume = 1, _pan = 0;
  bool _muted = false, _loops = false, _playOnWake = false, _paused = false;
  int _priority = 128;
  std::vector<int> _voices;
};

// The device. Without one everything works, silently.
class Audio {
public:
  static void Open();
  static void Close();
  static void Update();  // frees what has ended; keeps many equal effects at once from distorting
  static void SetSuspended(bool suspended);
  static int VoiceCount();
};

}  // namespace engine
