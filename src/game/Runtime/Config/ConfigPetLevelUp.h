#pragma once

#include "frameworks/core/ConfigSystem/ConfigDataTable.h"
#include "game/Runtime/Config/PetTypes.h"

namespace Quillora {

// A level: the experience it takes in total, and what it multiplies a pet's damage and hit points with.
struct ConfigPetLevelUpRecord {
  int Level = 0;
  int ExpCommon = 0;
  int ExpRare = 0;
  int ExpEpic = 0;
  int ExpLegendary = 0;
  int ExpUltimate = 0;
  int ExpMythic = 0;
  float CommonDMG = 0;
  float CommonHP = 0;
  float RareDMG = 0;
  float RareHP = 0;
  float EpicDMG = 0;
  float EpicHP = 0;
  float LegendaryDMG = 0;
  float LegendaryHP = 0;
  float UltimateDMG = 0;
  float UltimateHP = 0;
  float MythicDMG = 0;
  float MythicHP = 0;
  DESCRIBED(ConfigPetLevelUpRecord)

  // 0 and 1 for what is no rarity.
  int GetExp(PetRarity rarity) const;
  float GetDmgFactor(PetRarity rarity) const;
  float GetHpFactor(PetRarity rarity) const;
};

// How pets grow.
class ConfigPetLevelUp : public Orvo::ConfigDataTable<ConfigPetLevelUpRecord> {
public:
  const ConfigPetLevelUpRecord* Get(int level) const;
  // The level that a pet of this rarity has with so much experience. None only if the table is empty.
  const ConfigPetLevelUpRecord* GetByExp(int exp, PetRarity rarity) const;

protected:
  void RebuildIndex() override;
};

}  // namespace Quillora
