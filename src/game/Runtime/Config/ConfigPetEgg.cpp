/*
 * Describes the egg records, indexes them by Id and Rarity, and turns the PetRate text into
 * weights when these are asked for.
 */
#include "game/Runtime/Config/ConfigPetEgg.h"

#include "engine/base/Text.h"

namespace Quillora {

DESCRIBE(ConfigPetEggRecord) {
  FIELDS(Id, Rarity, HatchTime, PetRate);
}

const PetRarityWeights& ConfigPetEggRecord::ParsePetRates() const {
  // The text parsed last is the key of the cache, so a changed PetRate is parsed anew on the next
  // call.
  if (_cachedRatesSource != PetRate) {
    _cachedRates = PetRarityWeights::ParseNamed(PetRate);
    _cachedRatesSource = PetRate;
  }
  return _cachedRates;
}

void ConfigPetEgg::RebuildIndex() {
  RebuildIndexByField("Id");
  RebuildIndexByField("Rarity", true);
}

const ConfigPetEggRecord* ConfigPetEgg::Get(std::string_view id) const {
  id = engine::Trim(id);
  return id.empty() ? nullptr : GetRecordByIndex("Id", id);
}

Orvo::RecordList<const ConfigPetEggRecord> ConfigPetEgg::GetByRarity(EggRarity rarity) const {
  return GetRecordsByIndex("Rarity", rarity);
}

}  // namespace Quillora
