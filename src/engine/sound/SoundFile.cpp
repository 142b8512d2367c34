/*
 * Decodes an OGG file held in memory and converts it to stereo floats at one fixed rate.
 * Vorbisfile pulls bytes through the decoder's callbacks, its 16-bit output goes into an SDL audio
 * stream, and Read drains that stream, decoding more whenever it runs dry.
 */
#include "engine/sound/SoundFile.h"

#include <SDL.h>
#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <cstring>

namespace engine {

struct SoundFile::Decoder {
  std::string Bytes;
  size_t Place = 0;
  OggVorbis_File File{};
  bool IsOpen = false;
  SDL_AudioStream* Converter = nullptr;

  ~Decoder() {
    if (Converter) SDL_FreeAudioStream(Converter);
    // Only an opened file may be cleared; after a failed open vorbisfile holds nothing to free.
    if (IsOpen) ov_clear(&File);
  }

  static size_t ReadBytes(void* to, size_t size, size_t count, void* self) {
    auto& decoder = *static_cast<Decoder*>(self);
    size_t bytes = std::min(size * count, decoder.Bytes.size() - decoder.Place);
    std::memcpy(to, decoder.Bytes.data() + decoder.Place, bytes);
    decoder.Place += bytes;
    return size ? bytes / size : 0;
  }
  // Works like fseek: in 100 bytes, offset -10 from the end leads to 90. A target outside the data
  // gives -1 and leaves the place as it was.
  static int Seek(void* self, ogg_int64_t offset, int from) {
    auto& decoder = *static_cast<Decoder*>(self);
    auto size = static_cast<ogg_int64_t>(decoder.Bytes.size());
    offset += from == SEEK_CUR ? static_cast<ogg_int64_t>(decoder.Place) : from == SEEK_END ? size : 0;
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
      // Little-endian, 2 bytes, signed: this must match AUDIO_S16LSB in Open. OV_HOLE only reports
      // a gap in the data, so reading goes on.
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
  const ov_callbacks callbacks{Decoder::ReadBytes, Decoder::Seek, nullptr, Decoder::Tell};
  if (ov_open_callbacks(&decoder, &decoder.File, nullptr, 0, callbacks) != 0) {
    error = "is no OGG sound";
    return nullptr;
  }
  decoder.IsOpen = true;
  const vorbis_info* info = ov_info(&decoder.File, -1);
  if (info && info->channels <= 2) {
    decoder.Converter = SDL_NewAudioStream(AUDIO_S16LSB, static_cast<Uint8>(info->channels),
                                           static_cast<int>(info->rate), AUDIO_F32SYS, Channels, Rate);
  }
  if (!decoder.Converter || !(file->Length() > 0)) {
    error = "has no sound in mono or stereo";
    return nullptr;
  }
  return file;
}

float SoundFile::Length() const {
  // A failed ov_time_total is negative and becomes 0, which Open rejects.
  return static_cast<float>(std::max(ov_time_total(&_decoder->File, -1), 0.0));
}

// Counts single floats, not stereo pairs: one second is 44100 * 2 = 88200.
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
      // The converter holds back some samples; flushing releases them for one last round of
      // reading.
      SDL_AudioStreamFlush(_decoder->Converter);
      hasEnded = true;
    }
  }
  return done;
}

}  // namespace engine
