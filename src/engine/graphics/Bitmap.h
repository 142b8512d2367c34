#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"

namespace engine {

// Pixels in memory: red, green, blue, alpha; the top row first. Not premultiplied.
struct Bitmap {
  int Width = 0, Height = 0;
  std::vector<uint8_t> Pixels;

  Color At(int x, int y) const;  // clear outside
  std::string ToPng() const;
  bool SavePng(const std::string& path) const;  // false, logged, if it can't be written
  // PNG or JPEG; none if they can't be read or are larger than 4096 pixels a side.
  static std::optional<Bitmap> FromImage(std::string_view bytes);
};

}  // namespace engine
