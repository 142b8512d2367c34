/*
 * Plays sounds as voices, through an SDL device or into a recording, and decodes their OGG files.
 * Play decides whether a voice is heard, and StartChannel gives it a channel that reads shared
 * decoded samples or a stream of its own. Update moves the voices on by the clock and drops what
 * has ended, so a voice takes its time even if it is unheard. The device's thread gets only the
 * channels; voices and the table of samples are left to the caller's side, without a lock.
 */
#include "engine/inner/SoundMixer.h"

#include <SDL.h>
#include <fmt/format.h>
#include <vorbis/vorbisfile.h>

#include <chrono>
#include <cstring>
#include <future>
#include <tuple>

#include "engine/base/Background.h"
#include "engine/base/Log.h"
#include "engine/base/Math.h"
#include "engine/data/Assets.h"
#include "engine/inner/Page.h"
#include "engine/time/Time.h"

namespace engine {

namespace {

constexpr int MostHeard = 32;
constexpr int BufferSize = Page::IsHere ? 2048 : 512;  // 46 ms where frames and sound share a thread, else 12
constexpr float LongestDecoded = 1.5f;                 // longer ones are streamed
constexpr double KeptUnused = 60;
constexpr size_t DecodedAtOnce = SoundFile::Rate * SoundFile::Channels / 20;

// Of equal effects that begin within this time only the first few are heard.
constexpr double Together = 0.05;
constexpr int MostTogether = 3;

}  // namespace

// Keeps the compressed file in memory and lets vorbisfile read it through the callbacks below.
// These are given the decoder's address, so it must not move while it is open.
struct SoundFile::Decoder {
  std::string Bytes;
  size_t Place = 0;
  OggVorbis_File File{};
  bool IsOpen = false;
  SDL_AudioStream* Converter = nullptr;

  ~Decoder() {
    if (Converter) SDL_FreeAudioStream(Converter);
    // ov_clear is only for a file that was opened successfully.
    if (IsOpen) ov_clear(&File);
  }

  // Follows fread: returns whole items, and fewer or none at the end.
  static size_t ReadBytes(void* to, size_t size, size_t count, void* self) {
    auto& decoder = *static_cast<Decoder*>(self);
    size_t bytes = std::min(size * count, decoder.Bytes.size() - decoder.Place);
    std::memcpy(to, decoder.Bytes.data() + decoder.Place, bytes);
    decoder.Place += bytes;
    return size ? bytes / size : 0;
  }
  static int Seek(void* self, ogg_int64_t offset, int from) {
    auto& decoder = *static_cast<Decoder*>(self);
    auto size = static_cast<ogg_int64_t>(decoder.Bytes.size());
    offset += from == SEEK_CUR ? static_cast<ogg_int64_t>(decoder.Place) : from == SEEK_END ? size : 0;
    // The end itself is a valid place, as vorbisfile seeks there to learn the length. A refused
    // seek leaves the place as it was.
    if (offset < 0 || offset > size) return -1;
    decoder.Place = static_cast<size_t>(offset);
    return 0;
  }
  static long Tell(void* self) { return static_cast<long>(static_cast<Decoder*>(self)->Place); }

  // Hands the next piece of the file to the converter; false at the end.
  bool DecodeSome() {
    char buffer[4096];
    int part = 0;
    long bytes;
    do {
      bytes = ov_read(&File, buffer, sizeof buffer, 0, 2, 1, &part);
    } while (bytes == OV_HOLE);
    return bytes > 0 && SDL_AudioStreamPut(Converter, buffer, static_cast<int>(bytes)) == 0;
  }
};

SoundFile::SoundFile() : _decoder(std::make_unique<Decoder>()) {}
SoundFile::~SoundFile() = default;

std::unique_ptr<SoundFile> SoundFile::Open(std::string bytes, std::string& error) {
  std::unique_ptr<SoundFile> file(new SoundFile);
  Decoder& decoder = *file->_decoder;
  decoder.Bytes = std::move(bytes);
  // There is no function for closing, since the bytes belong to the decoder.
  const ov_callbacks callbacks{Decoder::ReadBytes, Decoder::Seek, nullptr, Decoder::Tell};
  if (ov_open_callbacks(&decoder, &decoder.File, nullptr, 0, callbacks) != 0) {
    error = "is not an OGG sound";
    return nullptr;
  }
  decoder.IsOpen = true;

  const vorbis_info* info = ov_info(&decoder.File, -1);
  if (info && info->channels <= 2) {
    decoder.Converter = SDL_NewAudioStream(AUDIO_S16LSB, static_cast<Uint8>(info->channels),
                                           static_cast<int>(info->rate), AUDIO_F32SYS, Channels, Rate);
  }
  // Length turns the negative error of ov_time_total into 0, so a file of unknown length is
  // refused here as well.
  if (!decoder.Converter || !(file->Length() > 0)) {
    error = "has no sound in mono or stereo";
    return nullptr;
  }
  return file;
}

float SoundFile::Length() const {
  return static_cast<float>(std::max(ov_time_total(&_decoder->File, -1), 0.0));
}

// Empties the converter first and decodes more only when it has nothing left. A result below
// `count` means that the sound is over.
size_t SoundFile::Read(float* samples, size_t count, bool loops) {
  size_t done = 0;
  bool hasEnded = false, isFresh = false;
  while (done < count) {
    int bytes = SDL_AudioStreamGet(_decoder->Converter, samples + done,
                                   static_cast<int>((count - done) * sizeof(float)));
    if (bytes > 0) {
      done += static_cast<size_t>(bytes) / sizeof(float);
      continue;
    }
    if (hasEnded) break;
    if (_decoder->DecodeSome()) {
      isFresh = false;
    } else if (loops && !isFresh && ov_pcm_seek(&_decoder->File, 0) == 0) {
      isFresh = true;  // if nothing comes from there either, it's over
    } else {
      // The converter holds back some samples for resampling; flushing releases them, and the loop
      // fetches them before it ends.
      SDL_AudioStreamFlush(_decoder->Converter);
      hasEnded = true;
    }
  }
  return done;
}

// A decoded effect.
struct SoundMixer::Samples {
  std::vector<float> Values;
  double LastUse = 0;
  std::unique_ptr<SoundFile> Rest;  // still to decode
  size_t Decoded = 0;
  // By another thread. A browser's page has none: there a piece is decoded in each frame.
  std::future<void> Decoding;

  void BeginDecoding(std::string bytes) {
    std::string error;
    Rest = SoundFile::Open(std::move(bytes), error);
    // Without values the channel's reader gives nothing, so a file that can't be decoded ends at
    // once instead of sounding as silence.
    if (!Rest) Values.clear();
  }
  void DecodeSome(size_t most) {
    if (!Rest) return;
    const size_t wanted = std::min(most, Values.size() - Decoded);
    const size_t count = Rest->Read(Values.data() + Decoded, wanted, false);
    Decoded += count;
    // A full piece with room left means there may be more. Otherwise the values shrink to what
    // really came, so no silence trails behind, and the file is let go.
    if (count == wanted && Decoded < Values.size()) return;
    Values.resize(Decoded);
    Rest.reset();
  }
  bool IsDecoded() const {
    // Asks without waiting. While the other thread works, Rest is its own and must not be looked
    // at; only without a thread does Rest tell.
    return Decoding.valid() ? Decoding.wait_for(std::chrono::seconds(0)) == std::future_status::ready : !Rest;
  }
};

SoundMixer& SoundMixer::Get() {
  static SoundMixer& mixer = *new SoundMixer;
  return mixer;
}
SoundMixer::~SoundMixer() = default;

void SoundMixer::Open() {
  if (IsOpen()) return;
  SDL_AudioSpec wanted{};
  wanted.freq = SoundFile::Rate;
  wanted.format = AUDIO_F32SYS;
  wanted.channels = SoundFile::Channels;
  wanted.samples = BufferSize;
  // The callback gets the channels and not the mixer, so the device's thread can't reach the
  // voices.
  wanted.userdata = &_channels;
  wanted.callback = [](void* channels, Uint8* samples, int bytes) {
    static_cast<SoundChannels*>(channels)->Mix(reinterpret_cast<float*>(samples),
                                               static_cast<size_t>(bytes) / sizeof(float));
  };
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) _device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
  if (!_device) return Log::Warning(fmt::format("no sound: {}", SDL_GetError()));
  // SDL opens a device paused, so this call is also what starts it.
  SDL_PauseAudioDevice(_device, _isSuspended);
}

void SoundMixer::Close() {
  Forget();
  StopRecording();
  if (!_device) return;
  // Setting the device to 0 lets Open start it again later.
  SDL_CloseAudioDevice(std::exchange(_device, 0));
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

bool SoundMixer::Record(const std::filesystem::path& folder) {
  // A device and a recording would both call Mix, and each would get only part of the sound.
  if (_device) return false;
  _recording = std::make_unique<SoundRecording>(folder);
  // Dropping it also closes those of its files that did open.
  if (!_recording->IsOpen()) _recording.reset();
  return _recording != nullptr;
}

void SoundMixer::StopRecording() {
  _recording.reset();
}

void SoundMixer::Update() {
  if (Time::RealNow() < _now) _now = 0;  // the process has begun anew
  // While suspended no time passes, but _now still moves on, so the voices don't leap ahead
  // afterwards.
  const double passed = _isSuspended ? 0 : Time::RealNow() - _now;
  _now = Time::RealNow();
  // Comes before new channels start below, so the time that has passed is recorded with the
  // channels that sounded during it.
  if (_recording) _recording->Advance(_channels, passed);

  for (Voice& voice : _voices) {
    if (voice.IsPaused) continue;
    voice.Position += passed;
    // Serves voices that were played before there was anything to play them on.
    if (IsOpen() && voice.IsHeard && !voice.Channel) StartChannel(voice);
  }

  // The clock decides the end, not the channel, so it is the same without a device. The channel
  // isn't stopped: _channels shares it and lets it play out.
  std::erase_if(_voices, [](const Voice& v) { return !v.Now.Loops && v.Position >= v.Sound->Length; });
  std::erase_if(_samples, [&](const auto& entry) {
    bool isUsed =
        std::any_of(_voices.begin(), _voices.end(), [&](auto& v) { return v.Sound == entry.first; });
    if (isUsed) entry.second->LastUse = _now;
    // An effect last used at 100 s is dropped once the clock has passed 160 s.
    return _now - entry.second->LastUse > KeptUnused;
  });

  if constexpr (Page::IsHere) {
    for (auto& [sound, samples] : _samples) samples->DecodeSome(DecodedAtOnce);
  }
}

void SoundMixer::SetSuspended(bool suspended) {
  if (suspended == _isSuspended) return;
  _isSuspended = suspended;
  if (_device) SDL_PauseAudioDevice(_device, suspended);
}

// The pointer goes into the vector, so it holds only until a voice is added or erased.
SoundMixer::Voice* SoundMixer::Find(int id) {
  auto found =
      std::find_if(_voices.begin(), _voices.end(), [id](const Voice& voice) { return voice.Id == id; });
  return found == _voices.end() ? nullptr : &*found;
}

// Keeps the address of the sound, which must outlive the voice and its samples. An unheard voice
// gets an id as well, so callers needn't tell the two apart.
int SoundMixer::Play(const Sound& sound, const Settings& settings) {
  Voice voice{++_lastId, &sound, settings};
  voice.IsHeard = MakeRoomFor(voice);
  if (voice.IsHeard && IsOpen()) StartChannel(voice);
  if (_recording) _recording->NoteStart(sound.Name, settings.Volume, voice.IsHeard);
  _voices.push_back(std::move(voice));
  return _lastId;
}

// Must run before the voice is added, or it would count itself. May silence another voice to make
// room.
bool SoundMixer::MakeRoomFor(const Voice& voice) {
  int equal = 0;
  for (const Voice& other : _voices) {
    // With three equal ones less than 0.05 s old, a fourth effect stays unheard; music is exempt
    // from this limit.
    if (other.IsHeard && other.Sound == voice.Sound && other.Position < Together) ++equal;
  }
  if (voice.Now.IsEffect && equal >= MostTogether) return false;
  if (HeardCount() < MostHeard) return true;

  // The smaller tuple is less important: a higher Priority number loses, and at equal priority an
  // effect loses to music.
  auto importance = [](const Voice& v) { return std::tuple(-v.Now.Priority, !v.Now.IsEffect); };
  Voice* least = nullptr;
  for (Voice& other : _voices) {
    if (other.IsHeard && (!least || importance(other) < importance(*least))) least = &other;
  }
  // At a tie the new voice wins, and the earliest of the least important ones gives way. That one
  // stays in the list unheard until its time is up.
  if (importance(voice) < importance(*least)) return false;
  StopChannel(*least);
  least->IsHeard = false;
  return true;
}

std::shared_ptr<SoundMixer::Samples> SoundMixer::SamplesOf(const Sound& sound) {
  std::shared_ptr<Samples>& samples = _samples[&sound];
  if (!samples) {
    samples = std::make_shared<Samples>();
    // One frame more than the length, since the conversion rounds down; DecodeSome cuts off what
    // isn't filled.
    samples->Values.resize(static_cast<size_t>(sound.Length * SoundFile::Rate + 1) * SoundFile::Channels);
    // A file that can't be read becomes empty bytes, which fail to open and leave no values.
    std::string bytes = Assets::ReadText(sound.File()).value_or("");
    if constexpr (Page::IsHere) {
      samples->BeginDecoding(std::move(bytes));
    } else {
      samples->Decoding = InBackground([&samples = *samples, bytes = std::move(bytes)]() mutable {
        samples.BeginDecoding(std::move(bytes));
        samples.DecodeSome(samples.Values.size());
      });
    }
  }

  samples->LastUse = _now;
  // Null while decoding is under way, so that nobody reads values still being written.
  return samples->IsDecoded() ? samples : nullptr;
}

void SoundMixer::StartChannel(Voice& voice) {
  auto channel = std::make_shared<SoundChannel>();
  channel->IsEffect = voice.Now.IsEffect;
  channel->IsPaused = voice.IsPaused;
  const bool loops = voice.Now.Loops;

  // The first time, a short effect only begins to be decoded here and is streamed below; later
  // plays share the samples.
  if (auto samples = voice.Sound->Length <= LongestDecoded ? SamplesOf(*voice.Sound) : nullptr) {
    // Holding the samples keeps them alive after Update drops them from the table. Each channel
    // has its own place, so several can read the same values.
    channel->Read = [samples, loops, place = size_t{0}](float* to, size_t count) mutable {
      const std::vector<float>& values = samples->Values;
      size_t done = 0;
      // Without the test for empty values a looping sound would go round here forever.
      while (done < count && !values.empty()) {
        const size_t part = std::min(count - done, values.size() - place);
        std::copy_n(values.data() + place, part, to + done);
        done += part;
        place += part;
        if (place < values.size()) continue;
        if (!loops) break;
        place = 0;
      }
      return done;
    };
  } else {
    // Music, and an effect that isn't decoded yet.
    std::string error;
    std::shared_ptr<SoundFile> file =
        SoundFile::Open(Assets::ReadText(voice.Sound->File()).value_or(""), error);
    // The voice stays without a channel and runs on silently; Update tries again.
    if (!file) return;
    channel->Read = [file, loops](float* to, size_t count) { return file->Read(to, count, loops); };
  }

  voice.Channel = std::move(channel);
  // Comes before the channel is handed over, because its first buffer begins at the volume found
  // there.
  ShowVolume(voice);
  _channels.Play(voice.Channel);
}

void SoundMixer::StopChannel(Voice& voice) {
  // Only sets a flag: the mixer fades the sound out and removes it, so stopping doesn't click.
  if (voice.Channel) voice.Channel->IsStopped = true;
  voice.Channel.reset();
}

void SoundMixer::ShowVolume(const Voice& voice) {
  if (!voice.Channel) return;
  const float volume = Clamp01(voice.Now.Volume), pan = std::clamp(voice.Now.Pan, -1.0f, 1.0f);
  // Panning turns down the far side and leaves the near one: at full volume, a pan of 0.5 gives
  // 0.5 on the left and 1 on the right.
  voice.Channel->Left = volume * std::min(1 - pan, 1.0f);
  voice.Channel->Right = volume * std::min(1 + pan, 1.0f);
}

void SoundMixer::SetVolume(int id, float volume, float pan) {
  Voice* voice = Find(id);
  if (!voice || (voice->Now.Volume == volume && voice->Now.Pan == pan)) return;
  voice->Now.Volume = volume;
  voice->Now.Pan = pan;
  ShowVolume(*voice);
}

void SoundMixer::SetPaused(int id, bool paused) {
  Voice* voice = Find(id);
  if (!voice || voice->IsPaused == paused) return;
  voice->IsPaused = paused;
  if (voice->Channel) voice->Channel->IsPaused = paused;
}

void SoundMixer::Stop(int id) {
  Voice* voice = Find(id);
  if (!voice) return;
  StopChannel(*voice);
  _voices.erase(_voices.begin() + (voice - _voices.data()));
}

// Ends the suspension as well, and sets the clock so that the next Update doesn't count the time
// before this call.
void SoundMixer::Forget() {
  SetSuspended(false);
  for (Voice& voice : _voices) StopChannel(voice);
  _voices.clear();
  _samples.clear();
  _now = Time::RealNow();
}

bool SoundMixer::IsPlaying(int id) const {
  // Find changes nothing, so the cast does no harm. True for unheard and paused voices too.
  return const_cast<SoundMixer*>(this)->Find(id) != nullptr;
}

int SoundMixer::HeardCount() const {
  return static_cast<int>(
      std::count_if(_voices.begin(), _voices.end(), [](const Voice& v) { return v.IsHeard; }));
}

// The application's door -----------------------------------------------------------------------------------

void Audio::Open() {
  SoundMixer::Get().Open();
}
void Audio::Close() {
  SoundMixer::Get().Close();
}
void Audio::Update() {
  SoundMixer::Get().Update();
}
void Audio::SetSuspended(bool suspended) {
  SoundMixer::Get().SetSuspended(suspended);
}
bool Audio::Record(const std::filesystem::path& folder) {
  return SoundMixer::Get().Record(folder);
}
void Audio::StopRecording() {
  SoundMixer::Get().StopRecording();
}
// Leaves out voices that run on unheard, so it doesn't exceed MostHeard.
int Audio::VoiceCount() {
  return SoundMixer::Get().HeardCount();
}

}  // namespace engine
