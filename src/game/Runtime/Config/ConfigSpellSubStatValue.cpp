/*
 * Describes the records for the ranges of extra stats and takes the last one that the Type index
 * gives for a stat.
 */
#include "game/Runtime/Config/ConfigSpellSubStatValue.h"

namespace Quillora {

DESCRIBE(ConfigSpellSubStatValueRecord) {
  FIELDS(Type, MinValue, MaxValue);
}

void ConfigSpellSubStatValue::RebuildIndex() {
  RebuildIndexByField("Type");
}

const ConfigSpellSubStatValueRecord* ConfigSpellSubStatValue::Get(SpellSubStatType type) const {
  return GetRecordsByIndex("Type", type).Last();
}

}  // namespace Quillora
