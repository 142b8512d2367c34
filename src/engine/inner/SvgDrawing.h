#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/Math.h"

namespace engine {

// Tells texts and pixels apart; for nothing that somebody may want to forge.
uint64_t HashBytes(const void* data, std::size_t size, uint64_t hash = 14695981039346656037ull);

// "#RRGGBB" each, from old to new.
using SwappedColors = std::map<std::string, std::string, std::less<>>;

// An SVG drawing as text, in parts, so that recipes can recolour it and put several together before it
// becomes pixels.
struct SvgDrawing {
  std::string Body;  // what the outer element holds
  Rect ViewBox;      // y points down here, as everywhere in the text
  Rect Filled;       // the view boxes of all its layers
  Vector2 Size;      // in design pixels

  // None, with a reason that names the line, if the text isn't well-formed or has no usable size.
  static std::optional<SvgDrawing> Parse(std::string_view text, std::string& error);

  // Replaces colours, all of them in one pass.
  void Recolor(const SwappedColors& colors);
  // Draws `layer` over this one, in this one's space, moved by `at` and scaled by `size`.
  void Add(const SvgDrawing& layer, Vector2 at, float size);

  uint64_t Hash() const;

  // The whole drawing as SVG text of this size in pixels.
  std::string ToText(int width, int height) const;
};

}  // namespace engine
