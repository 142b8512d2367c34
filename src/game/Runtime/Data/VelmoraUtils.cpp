#include "game/Runtime/Data/VelmoraUtils.h"

#include <fmt/format.h>

#include <array>
#include <cmath>

#include "engine/base/Math.h"
#include "engine/base/Text.h"
#include "frameworks/core/Utils/Format.h"
#include "frameworks/core/Utils/Texts.h"
#include "game/Runtime/Config/ItemTables.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"

namespace Quillora {

namespace {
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
    if (number == 0 || written == 2) continue;
    text += fmt::format("{}{}{}", written++ ? " " : "", number, symbol);
  }
  return written ? text : "0s";
}

std::string VelmoraUtils::FormatDurationShort(float seconds) {
  return FormatDuration(std::isfinite(seconds) ? std::ceil(seconds) : 0);
}

std::string VelmoraUtils::GetDisplayName(VelmoraRarity rarity) {
  int index = static_cast<int>(rarity) - 1;
  if (index < 0 || index >= static_cast<int>(RarityTitles.size())) return engine::EnumName(rarity);
  return RarityTitles[static_cast<std::size_t>(index)];
}

// Rewards --------------------------------------------------------------------------------------------------

namespace {

QLItemInfo CreateItemInfo(const std::string& id, double quantity) {
  const auto& types = VelmoraConfigManager::ItemType;
  return {.Id = id, .Type = types ? types->GetItemType(id) : ItemType::None, .Quantity = quantity};
}

}  // namespace

std::vector<QLItemInfo> TholmUtils::MergeItemInList(const std::vector<QLItemInfo>& lstItem) {
  return Orvo::MergeById(lstItem);
}

std::vector<QLItemInfo> TholmUtils::ParseStringToListItemInfo(std::string_view str) {
  std::vector<QLItemInfo> items;
  for (const std::string& entry : Orvo::QDUtils::ParseStringToList(str)) {
    if (std::optional<QLItemInfo> item = ParseStringToItemInfo(entry)) items.push_back(*item);
  }
  return items;
}

std::optional<QLItemInfo> TholmUtils::ParseStringToItemInfo(std::string_view str) {
  std::vector<std::string> pieces = Orvo::QDUtils::ParseStringToList(str, ':');
  if (pieces.size() < 2) return {};
  std::vector<std::string> range = Orvo::QDUtils::ParseStringToList(pieces[1], '_');
  std::optional<float> least = engine::ParseFloat(range.empty() ? "" : range[0]);
  if (!least || range.size() < 2) return {};
  float most = engine::ParseFloat(range[1]).value_or(*least);
  return CreateItemInfo(pieces[0], engine::Random::Range(*least, most));
}

}  // namespace Quillora
