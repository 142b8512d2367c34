#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Text.h"
#include "frameworks/core/LocalPlayerData/Models/LocalBaseModel.h"
#include "game/Runtime/Config/PetTypes.h"
#include "game/Runtime/Data/VelmoraDefine.h"

namespace Quillora {

// What a pet was born with.
struct PetPassiveData {
  PetPassiveId Type = PetPassiveId::None;
  float Bonus = 0;  // a fraction: 0.05 is 5 %
  DESCRIBED(PetPassiveData)
};

struct PetStats {
  float Damage = 0;
  float HP = 0;
};

struct PetData {
  std::string Uid;
  PetType Type = PetType::None;
  int Exp = 0;  // its level follows from it
  PetPassiveData PassiveData;
  DESCRIBED(PetData)

  PetRarity GetRarity() const;   // Common if the tables don't know it
  PetStats GetPetStats() const;  // at its level; nothing if the tables don't know it
};

struct EggData {
  std::string Uid;
  std::string Id;              // its kind, in the egg table
  int64_t HatchStartTime = 0;  // UTC seconds; 0 while nobody hatches it
  DESCRIBED(EggData)
};

// The pets by their uid, in any letter case.
using PetMap = std::map<std::string, std::shared_ptr<PetData>, engine::AnyCaseLess>;
// By slot; an empty one holds none.
using PetSlots = std::vector<std::shared_ptr<PetData>>;
using EggSlots = std::vector<std::optional<EggData>>;

// Saved under "QL_Pet".
struct VelmoraPetModel : Orvo::LocalBaseModel {
  PetMap PetsOwned;
  PetSlots ListEquipped = PetSlots(VelmoraDefine::MAX_EQUIPPED_PETS);  // owned pets
  std::vector<EggData> OwnedEggs;  // in the order of their arrival, without those below
  EggSlots IncubatingEggs = EggSlots(VelmoraDefine::MAX_INCUBATING_EGGS);
  int UnlockedIncubatingSlots = 2;
  DESCRIBED(VelmoraPetModel)

  void Normalize();
};

}  // namespace Quillora
