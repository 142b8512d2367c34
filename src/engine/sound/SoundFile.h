#pragma once

#include <memory>
#include <string>
#include <vector>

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

}  // namespace engine
