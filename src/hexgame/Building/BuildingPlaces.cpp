/*
 * Reads the cells and areas of a building from config text, skipping parts that cannot be read
 * instead of failing.
 */
#include "hexgame/Building/BuildingPlaces.h"

#include <algorithm>
#include <optional>

#include "engine/base/Text.h"

namespace Tarnholm {

// Tries "1_0" first, then "1,0"; anything but two whole numbers gives nothing.
static std::optional<HexCoord> ParseOffset(std::string_view text) {
  std::vector<std::string_view> parts = engine::Split(text, '_');
  if (parts.size() != 2) parts = engine::Split(text, ',');
  if (parts.size() != 2) return {};
  std::optional<int> q = engine::ParseInt(parts[0]), r = engine::ParseInt(parts[1]);
  return q && r ? std::optional(HexCoord{*q, *r}) : std::nullopt;
}

std::vector<HexCoord> ParseFootprint(std::string text) {
  std::replace(text.begin(), text.end(), '|', ';');
  std::vector<HexCoord> offsets;
  auto add = [&](HexCoord offset) {
    if (!offset.IsIn(offsets)) offsets.push_back(offset);
  };
  for (std::string_view part : engine::Split(text, ';')) {
    if (std::optional<HexCoord> offset = ParseOffset(part)) add(*offset);
  }
  // Added last, so it is the first offset only if the text says so: "1_0;1_0" gives 1_0, then 0_0.
  add({0, 0});
  return offsets;
}

std::vector<HexArea> ParseZones(std::string text) {
  std::replace(text.begin(), text.end(), ',', ';');
  std::vector<HexArea> zones;
  for (std::string_view part : engine::Split(text, ';')) {
    // Repeated areas are kept, unlike repeated cells.
    if (auto zone = engine::ParseEnum<HexArea>(engine::Trim(part))) zones.push_back(*zone);
  }
  return zones;
}

}  // namespace Tarnholm
