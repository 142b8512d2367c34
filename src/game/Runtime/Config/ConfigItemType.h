#pragma once

#include <string>
#include <vector>

#include "frameworks/core/ConfigSystem/ConfigDataTable.h"
#include "game/Runtime/Data/VelmoraEnums.h"

namespace Quillora {

// A rule.
struct ConfigItemTypeRecord {
  Quillora::ItemType ItemType = Quillora::ItemType::None;
  std::string SubCategory;
  std::string Category;
  std::string Equal;    // the id itself
  int RangeMin = 0;     // or a number from here
  int RangeMax = 0;     // to there
  std::string Contain;  // or a part of the id
  DESCRIBED(ConfigItemTypeRecord)
};

// Tells from its id what kind of thing a reward is. The first rule that fits counts.
class ConfigItemType : public Orvo::ConfigDataTable<ConfigItemTypeRecord> {
public:
  const ConfigItemTypeRecord* GetRecordByItemType(ItemType type) const;
  const ConfigItemTypeRecord* GetRecordById(std::string_view id) const;
  ItemType GetItemType(std::string_view id) const;  // None if no rule fits
  std::string GetCategory(std::string_view id) const;
  std::string GetSubCategory(std::string_view id) const;
  Orvo::RecordList<const ConfigItemTypeRecord> GetLstRecordInCategory(std::string_view category) const;
  Orvo::RecordList<const ConfigItemTypeRecord> GetLstRecordInSubCategory(std::string_view subCategory) const;
  std::vector<std::string> GetSubCategoryInCategory(std::string_view category) const;

protected:
  void RebuildIndex() override;
};

}  // namespace Quillora
