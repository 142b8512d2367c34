#pragma once

#include <memory>

#include "game/Runtime/PlayerData/Model/VelmoraPetModel.h"

namespace Quillora {

struct ConfigPetEggRecord;

// What comes out of an egg, and when.
struct PetHatching {
  static const ConfigPetEggRecord* FindRecord(const EggData& egg);  // none for an unknown kind
  static bool IsReady(const EggData& egg);
  // A new pet of a rarity that the egg may have. None if the tables have no such pet.
  static std::shared_ptr<PetData> Hatch(const EggData& egg);

private:
  static PetRarity RollRarity(const ConfigPetEggRecord& record);  // None if nothing can hatch
  static PetType RollType(PetRarity rarity);
  static PetPassiveData RollPassive(PetRarity rarity);
};

}  // namespace Quillora
