/*
 * Packs a colour's red, green and blue into one number, 0xRRGGBB, or into text made from that
 * number; alpha is dropped.
 */
#include "frameworks/core/Utils/QDUtils.h"

#include <fmt/format.h>

namespace Orvo::QDUtils {

int ColorToInt(engine::Color color) {
  auto byte = [](float part) { return engine::ToInt32(engine::RoundEven(engine::Clamp01(part) * 255)); };
  return byte(color.r) << 16 | byte(color.g) << 8 | byte(color.b);
}

std::string ColorToHex(engine::Color color) {
  return fmt::format("#{:06X}", ColorToInt(color));
}

}  // namespace Orvo::QDUtils
