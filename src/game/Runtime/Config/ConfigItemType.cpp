#include "game/Runtime/Config/ConfigItemType.h"

#include <algorithm>

#include "engine/base/Text.h"

namespace Quillora {

DESCRIBE(ConfigItemTypeRecord) {
  FIELDS(ItemType, SubCategory, Category, Equal, RangeMin, RangeMax, Contain);
}

void ConfigItemType::RebuildIndex() {
  RebuildIndexByField("ItemType");
  RebuildIndexByField("SubCategory", true);
  RebuildIndexByField("Category", true);
}

const ConfigItemTypeRecord* ConfigItemType::GetRecordByItemType(ItemType type) const {
  return GetRecordByIndex("ItemType", type);
}

const ConfigItemTypeRecord* ConfigItemType::GetRecordById(std::string_view id) const {
  int number = engine::ParseInt(id).value_or(0);
  for (const ConfigItemTypeRecord& rule : Records()) {
    if (rule.Equal == id) return &rule;
    if (number != 0 && number >= rule.RangeMin && number <= rule.RangeMax) return &rule;
    if (!rule.Contain.empty() && id.find(rule.Contain) != id.npos) return &rule;
  }
  return nullptr;
}

ItemType ConfigItemType::GetItemType(std::string_view id) const {
  const ConfigItemTypeRecord* rule = GetRecordById(id);
  return rule ? rule->ItemType : ItemType::None;
}

std::string ConfigItemType::GetCategory(std::string_view id) const {
  const ConfigItemTypeRecord* rule = GetRecordById(id);
  return rule ? rule->Category : std::string();
}

std::string ConfigItemType::GetSubCategory(std::string_view id) const {
  const ConfigItemTypeRecord* rule = GetRecordById(id);
  return rule ? rule->SubCategory : std::string();
}

Orvo::RecordList<const ConfigItemTypeRecord> ConfigItemType::GetLstRecordInCategory(
    std::string_view category) const {
  return GetRecordsByIndex("Category", category);
}

Orvo::RecordList<const ConfigItemTypeRecord> ConfigItemType::GetLstRecordInSubCategory(
    std::string_view subCategory) const {
  return GetRecordsByIndex("SubCategory", subCategory);
}

std::vector<std::string> ConfigItemType::GetSubCategoryInCategory(std::string_view category) const {
  std::vector<std::string> found;
  for (const ConfigItemTypeRecord& rule : GetLstRecordInCategory(category)) {
    if (std::find(found.begin(), found.end(), rule.SubCategory) == found.end())
      found.push_back(rule.SubCategory);
  }
  return found;
}

}  // namespace Quillora
