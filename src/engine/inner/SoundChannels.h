#pragma once

#include <atomic>
#include <cstdio>
#include <filesystem>
#include <functional>
#include <memory>
#include <mutex>
#include <string_view>
#include <vector>

// What sounds at this moment, mixed: for the device, on its own thread, or for a recording in step with the
// game.

namespace engine {

// Turns everything down while it is too loud together, so that nothing is cut off.
class Limiter {
public:
  void Process(float* samples, size_t count);

private:
  static constexpr float Loudest = 0.98f;
  static constexpr float Down = 0.05f, Up = 0.00005f;  // each sample: within 1 ms, within some 200 ms
  float _gain = 1;
};

// One sound on its way. The game changes it at any time, and what is heard follows within a buffer, so that
// nothing clicks.
struct SoundChannel {
  // Gives the next samples, in stereo; fewer than asked for at the end.
  std::function<size_t(float* samples, size_t count)> Read;
  bool IsEffect = false;
  std::atomic<float> Left = 1, Right = 1;
  std::atomic<bool> IsPaused = false, IsStopped = false;

private:
  friend class SoundChannels;
  float _left = 0, _right = 0;  // as it was heard last
  bool _hasBegun = false, _hasEnded = false;
};

class SoundChannels {
public:
  void Play(std::shared_ptr<SoundChannel> channel);
  void Clear();
  void Mix(float* samples, size_t count);  // the next ones, in stereo
  // The two parts of what was mixed last.
  const std::vector<float>& Music() const { return _music; }
  const std::vector<float>& Effects() const { return _effects; }

private:
  void Add(SoundChannel& channel, std::vector<float>& to);

  std::mutex _access;  // to the list alone: the game never waits for sounds to be decoded
  std::vector<std::shared_ptr<SoundChannel>> _channels;
  std::vector<std::shared_ptr<SoundChannel>> _mixing;
  std::vector<float> _music, _effects, _part;
  Limiter _limiter;
};

// Three sounds in a folder, `all.wav`, `music.wav` and `effects.wav`, and `starts.tsv`: what began when, and
// how loud. tools/music/loudness.py tells what to think of them.
class SoundRecording {
public:
  explicit SoundRecording(const std::filesystem::path& folder);
  ~SoundRecording();
  bool IsOpen() const { return _files[0] && _files[1] && _files[2] && _starts; }
  void NoteStart(std::string_view sound, float volume, bool isHeard);
  void Advance(SoundChannels& channels, double seconds);

private:
  std::FILE* _files[3];
  std::FILE* _starts;
  double _owed = 0;     // seconds that are still to be written
  size_t _written = 0;  // samples of each file
};

}  // namespace engine
