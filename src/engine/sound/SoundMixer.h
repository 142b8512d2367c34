#pragma once

#include <array>
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/sound/Sound.h"

struct Mix_Chunk;

namespace engine {

// All sounds that play now, and the device that makes them heard.
class SoundMixer {
public:
  static SoundMixer& Get();
  ~SoundMixer();

  void Open();
  void Close();
  void Update();
  void SetSuspended(bool suspended);

  struct Settings {
    float Volume = 1, Pan = 0;
    int Priority = 128;
    bool Loops = false, IsEffect = false;
  };
  // A number by which the sound is known from now on.
  int Play(const Sound& sound, const Settings& settings);
  void SetVolume(int voice, float volume, float pan);
  void SetPaused(int voice, bool paused);
  void Stop(int voice);
  void Forget();                    // stops everything and lets go of all sounds
  bool IsPlaying(int voice) const;  // also while paused
  int HeardCount() const;

private:
  struct Samples;
  struct Stream;
  struct Voice {
    int Id = 0;
    const engine::Sound* Sound = nullptr;
    Settings Now;
    double Position = 0;  // seconds
    bool IsPaused = false;
    bool IsHeard = false;
    int Channel = -1;  // none without a device
    std::shared_ptr<Stream> Music;
  };
  Voice* Find(int id);
  bool MakeRoomFor(const Voice& voice);
  void StartChannel(Voice& voice);
  void StopChannel(Voice& voice);
  void ShowVolume(const Voice& voice);
  bool HasChannel(const Voice& voice) const;
  // The decoded sound. None at first: then it is decoded meanwhile, so that no frame waits for it.
  Mix_Chunk* ChunkOf(const Sound& sound);

  std::vector<Voice> _voices;  // oldest first
  std::unordered_map<const Sound*, std::unique_ptr<Samples>> _samples;
  std::unique_ptr<Samples> _silence;
  // The device ends a sound a little later than the clock, or in a long frame earlier: then its channel may
  // already play for another voice.
  static constexpr int ChannelCount = 40;
  std::array<int, ChannelCount> _channelOwners{};
  int _lastId = 0;
  double _now = 0;
  bool _isOpen = false, _isSuspended = false;
};

}  // namespace engine
