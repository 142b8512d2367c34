/*
 * Describes the columns of the currency and text tables and gives each table one index; the field
 * name in RebuildIndex and the one in its Get must be the same, so change both together.
 */
#include "game/Runtime/Config/ItemTables.h"

namespace Quillora {

DESCRIBE(ConfigCurrencyRecord) {
  FIELDS(Currency, StartValue);
}
DESCRIBE(ConfigNameAndDescriptionRecord) {
  FIELDS(Id, Name, Description);
}

void ConfigCurrency::RebuildIndex() {
  RebuildIndexByField("Currency");
}

const ConfigCurrencyRecord* ConfigCurrency::Get(CurrencyType currency) const {
  return GetRecordByIndex("Currency", currency);
}

void ConfigNameAndDescription::RebuildIndex() {
  RebuildIndexByField("Id");
}

const ConfigNameAndDescriptionRecord* ConfigNameAndDescription::Get(std::string_view id) const {
  return GetRecordByIndex("Id", id);
}

}  // namespace Quillora
