#pragma once

#include "frameworks/core/ConfigSystem/ConfigDataTable.h"
#include "game/Runtime/Config/PetTypes.h"

namespace Quillora {

// Between which fractions the bonus of a passive is rolled.
struct ConfigPetPassiveRecord {
  PetPassiveId Id = PetPassiveId::None;
  PetRarity Rarity = PetRarity::None;
  float Min = 0;
  float Max = 0;
  DESCRIBED(ConfigPetPassiveRecord)
};

// What a pet can be born with.
class ConfigPetPassive : public Orvo::ConfigDataTable<ConfigPetPassiveRecord> {
public:
  Orvo::RecordList<const ConfigPetPassiveRecord> GetByPassive(PetPassiveId passiveId) const;
  const ConfigPetPassiveRecord* Get(PetPassiveId passiveId, PetRarity rarity) const;

protected:
  void RebuildIndex() override;
};

}  // namespace Quillora
