#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "engine/graphics/Sprite.h"

namespace engine {

// One character of a text with tags, or a picture between them.
struct TaggedCharacter {
  uint32_t Code = 0;          // 0: a picture
  float Size = 0;             // where a tag gives one
  std::optional<Color> Tint;  // the same
  int SourceIndex = 0;
  const engine::Sprite* Picture = nullptr;
  float Width = 1;  // of a picture, in parts of its size
};

// Replaces what `characters` held.
void ReadTags(std::string_view text, std::vector<TaggedCharacter>& characters);

}  // namespace engine
