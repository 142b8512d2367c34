#pragma once

#include "frameworks/core/ConfigSystem/ConfigDataTable.h"
#include "frameworks/core/ConfigSystem/ItemTypeTable.h"
#include "game/Runtime/Data/VelmoraDefine.h"

// The tables of rewards, currencies and texts.

namespace Quillora {

// A rule by which a reward's id tells what it is.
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

class ConfigItemType : public Orvo::ItemTypeTable<ConfigItemTypeRecord> {};

struct ConfigCurrencyRecord {
  CurrencyType Currency = CurrencyType::Essence;
  int64_t StartValue = 0;
  DESCRIBED(ConfigCurrencyRecord)
};

// What a new player has.
class ConfigCurrency : public Orvo::ConfigDataTable<ConfigCurrencyRecord> {
public:
  const ConfigCurrencyRecord* Get(CurrencyType currency) const;

protected:
  void RebuildIndex() override;
};

struct ConfigNameAndDescriptionRecord {
  std::string Id;  // of a spell, pet, egg, passive or reward; Fire_1a_desc has what Fire_1a does
  std::string Name;
  std::string Description;  // may hold {0}
  DESCRIBED(ConfigNameAndDescriptionRecord)
};

// The texts that players read about things.
class ConfigNameAndDescription : public Orvo::ConfigDataTable<ConfigNameAndDescriptionRecord> {
public:
  // Letter case counts.
  const ConfigNameAndDescriptionRecord* Get(std::string_view id) const;

protected:
  void RebuildIndex() override;
};

}  // namespace Quillora
