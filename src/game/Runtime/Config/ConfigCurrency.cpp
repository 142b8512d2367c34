/*
 * Finds the row of a currency through an index on the Currency field, which RebuildIndex sets up.
 */
#include "game/Runtime/Config/ConfigCurrency.h"

namespace Quillora {

DESCRIBE(ConfigCurrencyRecord) {
  FIELDS(Currency, StartValue);
}

void ConfigCurrency::RebuildIndex() {
  RebuildIndexByField("Currency");
}

const ConfigCurrencyRecord* ConfigCurrency::Get(CurrencyType currency) const {
  return GetRecordByIndex("Currency", currency);
}

}  // namespace Quillora
