/*
 * Describes the records for the number of extra stats and takes the last one that the Rarity index
 * gives for a rarity.
 */
#include "game/Runtime/Config/ConfigSpellSubStatCount.h"

namespace Quillora {

DESCRIBE(ConfigSpellSubStatCountRecord) {
  FIELDS(Rarity, MinCount, MaxCount);
}

void ConfigSpellSubStatCount::RebuildIndex() {
  RebuildIndexByField("Rarity");
}

const ConfigSpellSubStatCountRecord* ConfigSpellSubStatCount::Get(VelmoraRarity rarity) const {
  return GetRecordsByIndex("Rarity", rarity).Last();
}

}  // namespace Quillora
