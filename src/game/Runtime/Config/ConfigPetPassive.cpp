/*
 * Describes the passive records and finds them by passive. A passive can have rows for several
 * rarities, so Get narrows the list from GetByPassive down to one rarity.
 */
#include "game/Runtime/Config/ConfigPetPassive.h"

namespace Quillora {

DESCRIBE(ConfigPetPassiveRecord) {
  FIELDS(Id, Rarity, Min, Max);
}

void ConfigPetPassive::RebuildIndex() {
  RebuildIndexByField("Id", true);
  RebuildIndexByField("Rarity", true);
}

Orvo::RecordList<const ConfigPetPassiveRecord> ConfigPetPassive::GetByPassive(PetPassiveId passiveId) const {
  return GetRecordsByIndex("Id", passiveId);
}

// The first row that matches wins; null if there is none.
const ConfigPetPassiveRecord* ConfigPetPassive::Get(PetPassiveId passiveId, PetRarity rarity) const {
  for (const ConfigPetPassiveRecord& record : GetByPassive(passiveId)) {
    if (record.Rarity == rarity) return &record;
  }
  return nullptr;
}

}  // namespace Quillora
