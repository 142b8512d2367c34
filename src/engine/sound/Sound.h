#pragma once

#include <string>
#include <string_view>

namespace engine {

// A sound file: assets/<...>/sounds/<name>.ogg. Long ones (music) are streamed and loop without a gap. Short ones
// are decoded beside the game when they are first played, and kept for a while.
struct Sound {
  std::string Name;
  float Length = 0;  // seconds
  std::string File() const { return "sounds/" + Name + ".ogg"; }

  // None, logged once, if there is no such sound or it can't be read.
  static const Sound* FindAsset(std::string_view name);
};

}  // namespace engine
