#pragma once

#include "frameworks/core/ConfigSystem/ConfigDataTable.h"
#include "frameworks/core/ConfigSystem/ItemTypeTable.h"
#include "game/Runtime/Data/VelmoraDefine.h"

// The tables of rewards, currencies and texts.

namespace Quillora {

using ConfigItemTypeRecord = Orvo::ItemTypeRecord<ItemType>;

// Tells from a reward's id what it is.
class ConfigItemType : public Orvo::ItemTypeTable<ItemType> {};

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
