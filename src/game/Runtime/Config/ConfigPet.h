#pragma once

#include "frameworks/core/ConfigSystem/ConfigDataTable.h"
#include "game/Runtime/Config/PetTypes.h"

namespace Quillora {

// What a pet gives before its level counts.
struct ConfigPetRecord {
  PetType Type = PetType::None;
  PetRarity Rarity = PetRarity::None;
  float BaseHP = 0;
  float BaseDMG = 0;
  DESCRIBED(ConfigPetRecord)
};

// The pets.
class ConfigPet : public Orvo::ConfigDataTable<ConfigPetRecord> {
public:
  const ConfigPetRecord* Get(PetType type) const;
  Orvo::RecordList<const ConfigPetRecord> GetByRarity(PetRarity rarity) const;

protected:
  void RebuildIndex() override;
};

}  // namespace Quillora
