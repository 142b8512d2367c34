/*
 * Mixes the sounding channels into a music part, an effects part and their limited sum, and can
 * write all three to WAV files. Play and Clear change the list under a lock, while Mix works on a
 * copy of it, so decoding holds up nobody. SoundRecording calls Mix itself, in step with the
 * seconds it is given. Buffers, limiter and fades aren't locked, so only one thread at a time may
 * mix.
 */
#include "engine/inner/SoundChannels.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <utility>

#include "engine/inner/SoundMixer.h"

namespace engine {

void Limiter::Process(float* samples, size_t count) {
  float peak = 0;
  for (size_t i = 0; i < count; ++i) peak = std::max(peak, std::abs(samples[i]));
  // A peak of 1.96 gives a goal of 0.5. The gain nears it by a fraction of the distance with each
  // sample and carries over to the next buffer; the clamp catches what is too loud before it has
  // come down.
  const float goal = peak > Loudest ? Loudest / peak : 1;
  const float speed = goal < _gain ? Down : Up;
  for (size_t i = 0; i < count; ++i) {
    _gain += (goal - _gain) * speed;
    samples[i] = std::clamp(samples[i] * _gain, -1.0f, 1.0f);
  }
}

void SoundChannels::Play(std::shared_ptr<SoundChannel> channel) {
  std::lock_guard lock(_access);
  _channels.push_back(std::move(channel));
}

void SoundChannels::Clear() {
  std::lock_guard lock(_access);
  _channels.clear();
}

void SoundChannels::Mix(float* samples, size_t count) {
  {
    std::lock_guard lock(_access);
    std::erase_if(_channels, [](const auto& channel) { return channel->_hasEnded; });
    // The copy shares ownership, so a channel that Clear removes meanwhile lives until this buffer
    // is done.
    _mixing = _channels;
  }

  _part.resize(count);
  _music.assign(count, 0);
  _effects.assign(count, 0);
  for (const auto& channel : _mixing) Add(*channel, channel->IsEffect ? _effects : _music);
  _mixing.clear();

  for (size_t i = 0; i < count; ++i) samples[i] = _music[i] + _effects[i];
  _limiter.Process(samples, count);
}

void SoundChannels::Add(SoundChannel& channel, std::vector<float>& to) {
  const bool isStopped = channel.IsStopped, isSilent = isStopped || channel.IsPaused;
  const float left = isSilent ? 0 : channel.Left.load(), right = isSilent ? 0 : channel.Right.load();
  // A new channel starts right at its volume; fading in from 0 would blunt its beginning.
  if (!std::exchange(channel._hasBegun, true)) {
    channel._left = left;
    channel._right = right;
  }

  // A channel just paused or stopped is read once more, to fade out over this buffer. After that a
  // paused one isn't read, and so keeps its place.
  if (!isSilent || channel._left > 0 || channel._right > 0) {
    const size_t read = channel.Read(_part.data(), to.size());
    // Two samples make a frame: with 512 samples, a change from 0 to 1 goes in 256 steps of 1/256.
    const float frames = static_cast<float>(to.size()) / 2;
    const float leftStep = (left - channel._left) / frames, rightStep = (right - channel._right) / frames;
    for (size_t i = 0; i + 1 < read; i += 2) {
      to[i] += _part[i] * (channel._left += leftStep);
      to[i + 1] += _part[i + 1] * (channel._right += rightStep);
    }
    channel._hasEnded = read < to.size();
  }
  channel._left = left;
  channel._right = right;
  // Only marked here, after the fade; the next Mix takes it off the list.
  if (isStopped) channel._hasEnded = true;
}

// Recordings -----------------------------------------------------------------------------------------------

namespace {

// How a file of samples in floating point begins.
struct WaveHead {
  // Written to the file byte for byte, so the order and sizes of the fields are the format; the
  // assertion below rules out padding.
  char Riff[4] = {'R', 'I', 'F', 'F'};
  uint32_t Size = 0;
  char Wave[8] = {'W', 'A', 'V', 'E', 'f', 'm', 't', ' '};
  uint32_t FormatSize = 16;
  uint16_t Format = 3, Channels = SoundFile::Channels;
  uint32_t Rate = SoundFile::Rate, BytesPerSecond = SoundFile::Rate * SoundFile::Channels * sizeof(float);
  uint16_t BytesPerFrame = SoundFile::Channels * sizeof(float), BitsPerSample = 32;
  char Data[4] = {'d', 'a', 't', 'a'};
  uint32_t DataSize = 0;

  // The first size leaves out the 8 bytes up to its own end: with no samples it is 44 - 8 = 36.
  explicit WaveHead(size_t samples)
      : Size(static_cast<uint32_t>(samples * sizeof(float) + sizeof(WaveHead) - 8)),
        DataSize(static_cast<uint32_t>(samples * sizeof(float))) {}
};
static_assert(sizeof(WaveHead) == 44);

std::FILE* OpenFile(const std::filesystem::path& file) {
  return std::fopen(file.string().c_str(), "wb");
}

}  // namespace

SoundRecording::SoundRecording(const std::filesystem::path& folder)
    : _files{OpenFile(folder / "all.wav"), OpenFile(folder / "music.wav"), OpenFile(folder / "effects.wav")},
      _starts(OpenFile(folder / "starts.tsv")) {
  // Holds the space until the destructor, which knows the number of samples, writes the final head
  // over it.
  const WaveHead none(0);
  for (std::FILE* file : _files) {
    if (file) std::fwrite(&none, sizeof none, 1, file);
  }
  if (_starts) fmt::print(_starts, "seconds\tsound\tvolume\theard\n");
}

SoundRecording::~SoundRecording() {
  const WaveHead head(_written);
  for (std::FILE* file : _files) {
    if (!file) continue;
    std::fseek(file, 0, SEEK_SET);
    std::fwrite(&head, sizeof head, 1, file);
    std::fclose(file);
  }
  if (_starts) std::fclose(_starts);
}

// Needs an open recording, as does Advance; SoundMixer::Record keeps no other. The time is that of
// the samples written so far, so it moves in steps of one piece.
void SoundRecording::NoteStart(std::string_view sound, float volume, bool isHeard) {
  const double seconds = static_cast<double>(_written) / (SoundFile::Rate * SoundFile::Channels);
  fmt::print(_starts, "{:.3f}\t{}\t{:.2f}\t{}\n", seconds, sound, volume, isHeard ? "yes" : "no");
}

void SoundRecording::Advance(SoundChannels& channels, double seconds) {
  std::array<float, 512> all;
  constexpr double Length = static_cast<double>(all.size()) / (SoundFile::Rate * SoundFile::Channels);
  // Time too short for a whole piece stays owed until the next call, so the recording doesn't
  // drift from the game.
  for (_owed += seconds; _owed >= Length; _owed -= Length) {
    channels.Mix(all.data(), all.size());
    const float* parts[] = {all.data(), channels.Music().data(), channels.Effects().data()};
    for (size_t i = 0; i < std::size(parts); ++i) std::fwrite(parts[i], sizeof(float), all.size(), _files[i]);
    _written += all.size();
  }
}

}  // namespace engine
