#pragma once

#include <algorithm>
#include <array>
#include <cmath>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/sound/AudioSource.h"

// How sounds are decoded, mixed and made heard.

struct Mix_Chunk;

namespace engine {

// The samples of an OGG file, decoded as they are asked for.
class SoundFile {
public:
  static constexpr int Rate = 44100, Channels = 2;  // of what it gives, whatever the file has

  // None, with a reason, if the bytes are no sound.
  static std::unique_ptr<SoundFile> Open(std::string bytes, std::string& error);
  ~SoundFile();

  float Length() const;  // seconds
  // Fills the buffer; at the end it goes on from the beginning, or answers how many samples there were.
  size_t Read(float* samples, size_t count, bool loops);

private:
  SoundFile();
  struct Decoder;
  std::unique_ptr<Decoder> _decoder;
};

// Turns everything down while it is too loud together, so that nothing is cut off.
class Limiter {
public:
  void Process(float* samples, int count) {
    float peak = 0;
    for (int i = 0; i < count; ++i) peak = std::max(peak, std::abs(samples[i]));
    const float goal = peak > Loudest ? Loudest / peak : 1;
    const float speed = goal < _gain ? Down : Up;
    for (int i = 0; i < count; ++i) {
      _gain += (goal - _gain) * speed;
      samples[i] = std::clamp(samples[i] * _gain, -1.0f, 1.0f);
    }
  }

private:
  static constexpr float Loudest = 0.98f;
  static constexpr float Down = 0.05f, Up = 0.00005f;  // each sample: within 1 ms, within some 200 ms
  float _gain = 1;
};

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
