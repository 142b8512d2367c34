#pragma once

#include "frameworks/core/ConfigSystem/ConfigDataTable.h"
#include "game/Runtime/Config/PetTypes.h"

namespace Quillora {

struct ConfigPetEggRecord {
  std::string Id;
  EggRarity Rarity = EggRarity::None;
  int HatchTime = 0;    // seconds
  std::string PetRate;  // "Common:70;Rare:25;Epic:5"
  DESCRIBED(ConfigPetEggRecord)

  // What may hatch. Negative rates stay as they are written.
  const PetRarityWeights& ParsePetRates() const;

private:
  mutable PetRarityWeights _cachedRates;
  mutable std::string _cachedRatesSource;
};

// The eggs.
class ConfigPetEgg : public Orvo::ConfigDataTable<ConfigPetEggRecord> {
public:
  // Letter case counts.
  const ConfigPetEggRecord* Get(std::string_view id) const;
  Orvo::RecordList<const ConfigPetEggRecord> GetByRarity(EggRarity rarity) const;

protected:
  void RebuildIndex() override;
};

}  // namespace Quillora
