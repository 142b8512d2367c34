#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/base/Math.h"

// Colours as "#RRGGBB" and 0xRRGGBB.
namespace Orvo::QDUtils {

// With or without "#". What is no colour is logged and gives white.
engine::Color HexToColor(std::string_view hex, uint8_t alpha = 255);
std::string ColorToHex(engine::Color color);
int HexToInt(std::string_view hex);  // throws std::invalid_argument
engine::Color IntToColor(int colorValue);
int ColorToInt(engine::Color color);

}  // namespace Orvo::QDUtils
