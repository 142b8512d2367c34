#pragma once

#include <string>
#include <string_view>

namespace engine {

// A sound file: assets/<...>/sounds/<name>.ogg. Short ones are decoded when first played, longer ones (music)
// are streamed and loop without a gap.
struct Sound {
  std::string Name;
  float Length = 0;  // seconds
  std::string File() const { return "sounds/" + Name + ".ogg"; }

  // None, logged once, if there is no such sound or it can't be read.
  static const Sound* FindAsset(std::string_view name);
};

}  // namespace engine
