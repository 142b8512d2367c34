#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/inner/SoundChannels.h"
#include "engine/sound/AudioSource.h"

// How sounds are decoded, and which of them are heard.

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

// All sounds that play now, and the device that makes them heard.
class SoundMixer {
public:
  static SoundMixer& Get();
  ~SoundMixer();

  void Open();
  void Close();
  void Update();
  void SetSuspended(bool suspended);
  // Without a device: what would be heard goes into files, in step with the game.
  bool Record(const std::filesystem::path& folder);
  void StopRecording();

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
  struct Voice {
    int Id = 0;
    const engine::Sound* Sound = nullptr;
    Settings Now;
    double Position = 0;  // seconds
    bool IsPaused = false;
    bool IsHeard = false;
    std::shared_ptr<SoundChannel> Channel;  // none without a device, and before its file has come
  };
  Voice* Find(int id);
  bool MakeRoomFor(const Voice& voice);
  void StartChannel(Voice& voice);
  void StopChannel(Voice& voice);
  void ShowVolume(const Voice& voice);
  bool IsOpen() const { return _device || _recording; }
  // The decoded sound. None at first: then it is decoded meanwhile, so that no frame waits for it.
  std::shared_ptr<Samples> SamplesOf(const Sound& sound);

  std::vector<Voice> _voices;  // oldest first
  std::unordered_map<const Sound*, std::shared_ptr<Samples>> _samples;
  SoundChannels _channels;
  unsigned _device = 0;  // none: 0
  std::unique_ptr<SoundRecording> _recording;
  int _lastId = 0;
  double _now = 0;
  bool _isSuspended = false;
};

}  // namespace engine
