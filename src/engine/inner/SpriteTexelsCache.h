#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/inner/SpriteTexels.h"

// How sprites get their margins and smaller levels, and how finished ones are kept on disk.

namespace engine {

// Clear all over.
SpriteTexels NewTexels(int width, int height);
void PutPicture(const std::vector<uint32_t>& picture, SpriteTexels& to);
// Once the picture itself is there.
void AddMarginsAndLevels(SpriteTexels& texels);

// One file for each sprite. Drawings are mostly clear or of one colour, so runs of equal texels are stored as
// one: a count with the highest bit set and the texel; else a count and that many texels.
struct SpriteCache {
  // A sprite that is shown in several sizes has a file for each; other screens draw over them.
  static std::string PathOf(const SpriteOrder& order);
  static bool Has(const std::string& path, uint64_t source);
  // False unless the file is whole and came from this source. Leaves margins and levels to others.
  static bool Read(const std::string& path, uint64_t source, SpriteTexels& to);
  static std::string Pack(uint64_t source, const std::vector<uint32_t>& picture);
  // False if it can't be written. On a disk that is nearly full it isn't: the rest is for saved games.
  static bool Write(const std::string& path, const std::string& file);
  static bool Clear();  // false if there was nothing
};

}  // namespace engine
