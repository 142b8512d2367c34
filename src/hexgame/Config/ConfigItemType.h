#pragma once

#include "frameworks/core/ConfigSystem/ItemTypeTable.h"
#include "hexgame/Config/MenuIds.h"

namespace Tarnholm {

// A rule by which a reward's id tells what it is.
struct ConfigItemTypeRecord {
  Tarnholm::ItemType ItemType = Tarnholm::ItemType::None;
  std::string SubCategory;
  std::string Category;
  std::string Equal;    // the id itself
  int RangeMin = 0;     // or a number from here
  int RangeMax = 0;     // to there
  std::string Contain;  // or a part of the id
  DESCRIBED(ConfigItemTypeRecord)
};

class ConfigItemType : public Orvo::ItemTypeTable<ConfigItemTypeRecord> {};

}  // namespace Tarnholm
