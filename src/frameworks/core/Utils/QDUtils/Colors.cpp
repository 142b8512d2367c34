/*
 * Converts colours to and from hexadecimal text and packed numbers. Text goes through HexToInt,
 * which throws on bad digits; HexToColor catches that and falls back to white. IntToColor takes
 * the way through text, and ColorToHex builds on ColorToInt.
 */
#include "frameworks/core/Utils/QDUtils/Colors.h"

#include <fmt/format.h>

#include <charconv>
#include <stdexcept>

#include "engine/base/Log.h"

namespace Orvo::QDUtils {

namespace {
int ToByte(float part) {
  return engine::ToInt32(engine::RoundEven(engine::Clamp01(part) * 255));
}
}  // namespace

int HexToInt(std::string_view hex) {
  // Seven characters are taken as a sign and six digits.
  if (hex.size() == 7) hex.remove_prefix(1);
  uint32_t value = 0;
  auto [end, error] = std::from_chars(hex.data(), hex.data() + hex.size(), value, 16);
  // Parsing stops at the first character that is no digit, so the end is checked too: "12G" is
  // refused, not read as 0x12.
  if (error != std::errc() || end != hex.data() + hex.size()) {
    throw std::invalid_argument("no hexadecimal number");
  }
  return static_cast<int>(value);
}

engine::Color HexToColor(std::string_view hex, uint8_t alpha) {
  std::string_view digits = hex.size() == 7 ? hex.substr(1) : hex;
  try {
    if (digits.size() < 6) throw std::invalid_argument("too short for a colour");
    auto rgb = static_cast<uint32_t>(HexToInt(digits.substr(0, 6)));
    // Alpha takes the lowest byte: FF8000 with 255 becomes 0xFF8000FF.
    return engine::Color::FromHex(rgb << 8 | alpha);
  } catch (const std::invalid_argument& error) {
    engine::Log::Error(error.what());
    engine::Log::Error(hex);
    return engine::Color::White;
  }
}

std::string ColorToHex(engine::Color color) {
  return fmt::format("#{:06X}", ColorToInt(color));
}

engine::Color IntToColor(int colorValue) {
  std::string hex = fmt::format("#{:06X}", static_cast<uint32_t>(colorValue));
  engine::Log::Error(hex);
  return HexToColor(hex);
}

int ColorToInt(engine::Color color) {
  return ToByte(color.r) << 16 | ToByte(color.g) << 8 | ToByte(color.b);
}

}  // namespace Orvo::QDUtils
