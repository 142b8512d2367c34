/*
 * Reads reward texts into item entries, drawing each quantity at random while parsing, so the same
 * text can give other amounts the next time. Parsing doesn't join entries with the same id; that
 * is left to MergeItemInList.
 */
#include "game/Runtime/Data/TholmUtils.h"

#include "engine/base/Text.h"
#include "frameworks/core/Utils/Texts.h"
#include "game/Runtime/Config/ItemTables.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"

namespace Quillora {

namespace {

QLItemInfo CreateItemInfo(const std::string& id, double quantity) {
  const auto& types = VelmoraConfigManager::ItemType;
  // Before the item type table is loaded, entries still come out, but with type None.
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
  // A lone number is no range: "gold:10" is dropped, while "gold:10_20" goes on.
  if (!least || range.size() < 2) return {};
  // If the upper bound can't be read, the lower one stands in for it, so both ends are equal.
  float most = engine::ParseFloat(range[1]).value_or(*least);
  return CreateItemInfo(pieces[0], engine::Random::Range(*least, most));
}

}  // namespace Quillora
