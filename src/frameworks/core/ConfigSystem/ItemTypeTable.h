#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "engine/base/Text.h"
#include "frameworks/core/ConfigSystem/ConfigDataTable.h"

namespace Orvo {

// One rule that tells a reward's type from its id. Each game has its own enumeration of types.
template <class Type>
struct ItemTypeRecord {
  Type ItemType = Type::None;
  std::string SubCategory;
  std::string Category;
  std::string Equal;    // the id itself
  int RangeMin = 0;     // or a number from here
  int RangeMax = 0;     // to there
  std::string Contain;  // or a part of the id
  DESCRIBED_TEMPLATE(ItemTypeRecord) {
    FIELDS(ItemType, SubCategory, Category, Equal, RangeMin, RangeMax, Contain);
  }
};

// Tells from its id what kind of thing a reward is. The first rule that fits counts.
template <class Type>
class ItemTypeTable : public ConfigDataTable<ItemTypeRecord<Type>> {
public:
  using Record = ItemTypeRecord<Type>;
  using Rules = RecordList<const Record>;

  const Record* GetRecordByItemType(Type type) const { return this->GetRecordByIndex("ItemType", type); }
  const Record* GetRecordById(std::string_view id) const {
    int number = engine::ParseInt(id).value_or(0);
    for (const Record& rule : this->Records()) {
      if (rule.Equal == id) return &rule;
      if (number != 0 && number >= rule.RangeMin && number <= rule.RangeMax) return &rule;
      if (!rule.Contain.empty() && id.find(rule.Contain) != id.npos) return &rule;
    }
    return nullptr;
  }
  // None if no rule fits.
  Type GetItemType(std::string_view id) const {
    const Record* rule = GetRecordById(id);
    return rule ? rule->ItemType : Type::None;
  }
  std::string GetCategory(std::string_view id) const {
    const Record* rule = GetRecordById(id);
    return rule ? rule->Category : std::string();
  }
  std::string GetSubCategory(std::string_view id) const {
    const Record* rule = GetRecordById(id);
    return rule ? rule->SubCategory : std::string();
  }
  Rules GetLstRecordInCategory(std::string_view category) const {
    return this->GetRecordsByIndex("Category", category);
  }
  Rules GetLstRecordInSubCategory(std::string_view subCategory) const {
    return this->GetRecordsByIndex("SubCategory", subCategory);
  }
  // Each once, in the order of the table.
  std::vector<std::string> GetSubCategoryInCategory(std::string_view category) const {
    std::vector<std::string> found;
    for (const Record& rule : GetLstRecordInCategory(category)) {
      if (std::find(found.begin(), found.end(), rule.SubCategory) == found.end()) {
        found.push_back(rule.SubCategory);
      }
    }
    return found;
  }

protected:
  void RebuildIndex() override {
    this->RebuildIndexByField("ItemType");
    this->RebuildIndexByField("SubCategory", true);
    this->RebuildIndexByField("Category", true);
  }
};

}  // namespace Orvo
