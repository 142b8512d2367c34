/*
 * Turns numbers, durations and rarities into the texts that players read. These are pure functions
 * without shared state, and the short duration is built on the plain one.
 */
#include "game/Runtime/Data/VelmoraUtils.h"

#include <fmt/format.h>

#include <array>
#include <cmath>

#include "engine/base/Math.h"
#include "engine/base/Text.h"
#include "frameworks/core/Utils/Format.h"

namespace Quillora {

namespace {
// In the order of VelmoraRarity, whose first member is 1, so the title of rarity r is at r - 1.
constexpr std::array RarityTitles = {
    "Novice",      "Apprentice",       "Adept",          "Arcanist",    "Archmage",
    "Grand Magus", "Arcane Sovereign", "Reality Weaver", "Worldshaper", "Arcane Deity"};
}  // namespace

std::string VelmoraUtils::FormatNumber(double value) {
  return Orvo::FormatShort(value);
}

std::string VelmoraUtils::FormatDuration(float seconds) {
  int s = std::max(0, engine::ToInt32(std::floor(seconds)));
  const std::pair<int, char> parts[] = {
      {s / 86400, 'd'}, {s % 86400 / 3600, 'h'}, {s % 3600 / 60, 'm'}, {s % 60, 's'}};
  std::string text;
  int written = 0;
  for (auto [number, symbol] : parts) {
    // Parts that are 0 are skipped and don't count as written: 3725 seconds give "1h 2m", but
    // 86405 give "1d 5s".
    if (number == 0 || written == 2) continue;
    text += fmt::format("{}{}{}", written++ ? " " : "", number, symbol);
  }
  return written ? text : "0s";
}

std::string VelmoraUtils::FormatDurationShort(float seconds) {
  // Rounding up keeps a countdown from showing "0s" early: 59.2 gives "1m" and 0.3 gives "1s".
  // Infinity and NaN give "0s".
  return FormatDuration(std::isfinite(seconds) ? std::ceil(seconds) : 0);
}

std::string VelmoraUtils::GetDisplayName(VelmoraRarity rarity) {
  int index = static_cast<int>(rarity) - 1;
  if (index < 0 || index >= static_cast<int>(RarityTitles.size())) return engine::EnumName(rarity);
  return RarityTitles[static_cast<std::size_t>(index)];
}

}  // namespace Quillora
