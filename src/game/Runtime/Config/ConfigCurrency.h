/*
 * Keeps the starting amount of a currency as a 64-bit number, in rows looked up by the enum value.
 */
#pragma once

#include "frameworks/core/ConfigSystem/ConfigDataTable.h"
#include "game/Runtime/Data/VelmoraEnums.h"

namespace Quillora {

struct ConfigCurrencyRecord {
  CurrencyType Currency = CurrencyType::Essence;
  int64_t StartValue = 0;
  DESCRIBED(ConfigCurrencyRecord)
};

// What a new player has.
class ConfigCurrency : public Orvo::ConfigDataTable<ConfigCurrencyRecord> {
public:
  // Null if the currency has no row.
  const ConfigCurrencyRecord* Get(CurrencyType currency) const;

protected:
  void RebuildIndex() override;
};

}  // namespace Quillora
