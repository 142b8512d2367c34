/*
 * Describes the pet records and indexes them twice: by Type to find a single pet, and by Rarity to
 * list the pets that share one.
 */
#include "game/Runtime/Config/ConfigPet.h"

namespace Quillora {

DESCRIBE(ConfigPetRecord) {
  FIELDS(Type, Rarity, BaseHP, BaseDMG);
}

void ConfigPet::RebuildIndex() {
  RebuildIndexByField("Type");
  RebuildIndexByField("Rarity", true);
}

const ConfigPetRecord* ConfigPet::Get(PetType type) const {
  return GetRecordByIndex("Type", type);
}

Orvo::RecordList<const ConfigPetRecord> ConfigPet::GetByRarity(PetRarity rarity) const {
  return GetRecordsByIndex("Rarity", rarity);
}

}  // namespace Quillora
