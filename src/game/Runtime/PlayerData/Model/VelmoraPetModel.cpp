/*
 * Works out a pet's stats from the config tables and puts loaded pets and eggs in order. The order
 * of the repair matters: owned pets are rebuilt first, since the equipped slots are then looked up
 * among them. Eggs in slots come before the owned ones, and one set of met uids runs through all
 * the egg steps, so whichever place is visited first keeps the egg.
 */
#include "game/Runtime/PlayerData/Model/VelmoraPetModel.h"

#include <algorithm>
#include <set>

#include "engine/base/Math.h"
#include "frameworks/core/Utils/DateUtils.h"
#include "game/Runtime/Config/ConfigPet.h"
#include "game/Runtime/Config/ConfigPetLevelUp.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"

namespace Quillora {

DESCRIBE(PetPassiveData) {
  FIELDS(Type, Bonus);
}
DESCRIBE(PetData) {
  FIELDS(Uid, Type, Exp, PassiveData);
}
DESCRIBE(EggData) {
  FIELDS(Uid, Id, HatchStartTime);
}
DESCRIBE(VelmoraPetModel) {
  BASE(LocalBaseModel);
  FIELDS(PetsOwned, ListEquipped, OwnedEggs, IncubatingEggs, UnlockedIncubatingSlots);
}

PetRarity PetData::GetRarity() const {
  const ConfigPetRecord* record = VelmoraConfigManager::Pet ? VelmoraConfigManager::Pet->Get(Type) : nullptr;
  return record ? record->Rarity : PetRarity::Common;
}

PetStats PetData::GetPetStats() const {
  const ConfigPetRecord* record = VelmoraConfigManager::Pet ? VelmoraConfigManager::Pet->Get(Type) : nullptr;
  if (!record) return {};
  const auto& levels = VelmoraConfigManager::PetLevelUp;
  const ConfigPetLevelUpRecord* level = levels ? levels->GetByExp(std::max(0, Exp), record->Rarity) : nullptr;
  // Negative bases and factors count as 0. Without a level record the factor is 1, which leaves
  // the base value.
  auto grown = [](float base, float factor) {
    return static_cast<float>(engine::RoundAway(std::max(0.0f, base) * std::max(0.0f, factor), 2));
  };
  return {grown(record->BaseDMG, level ? level->GetDmgFactor(record->Rarity) : 1),
          grown(record->BaseHP, level ? level->GetHpFactor(record->Rarity) : 1)};
}

namespace {

using Uids = std::set<std::string, engine::AnyCaseLess>;

// False for an egg that can't be told from others, or has been met before.
bool IsNewEgg(EggData& egg, Uids& met) {
  egg.Uid = std::string(engine::Trim(egg.Uid));
  egg.Id = std::string(engine::Trim(egg.Id));
  // The uid is noted only if both ids are there, so an egg without a kind can't push out a good
  // one with the same uid.
  return !egg.Uid.empty() && !egg.Id.empty() && met.insert(egg.Uid).second;
}

}  // namespace

void VelmoraPetModel::Normalize() {
  PetMap pets;
  // The saved key is ignored and the pet's own trimmed uid takes its place. If two pets share a
  // uid, the later one stays.
  for (auto& [key, pet] : PetsOwned) {
    if (!pet || engine::IsBlank(pet->Uid)) continue;
    pet->Uid = std::string(engine::Trim(pet->Uid));
    pet->Exp = std::max(0, pet->Exp);
    pets[pet->Uid] = pet;
  }
  PetsOwned = std::move(pets);

  ListEquipped.resize(VelmoraDefine::MAX_EQUIPPED_PETS);
  for (std::shared_ptr<PetData>& slot : ListEquipped) {
    if (!slot) continue;
    auto owned = PetsOwned.find(engine::Trim(slot->Uid));
    // The slot now points to the very object in PetsOwned, so a change to the pet shows in both
    // places.
    slot = owned == PetsOwned.end() ? nullptr : owned->second;
  }

  // An egg that is in several places stays in a slot, or else where it arrived last.
  Uids met;
  EggSlots slots(VelmoraDefine::MAX_INCUBATING_EGGS);
  std::vector<EggData> withoutSlot;
  // Must come before the loop, which raises the count again for eggs in higher slots: an egg at
  // index 2 makes it at least 3.
  UnlockedIncubatingSlots = std::clamp(UnlockedIncubatingSlots, 1, VelmoraDefine::MAX_INCUBATING_EGGS);
  for (std::size_t i = 0; i < IncubatingEggs.size(); ++i) {
    std::optional<EggData>& egg = IncubatingEggs[i];
    if (!egg) continue;
    if (i >= slots.size()) {
      // Its uid isn't noted yet, so a copy among the owned eggs goes first.
      withoutSlot.push_back(*egg);
    } else if (IsNewEgg(*egg, met)) {
      // A clock that was wrong and is put right must not make it wait for days.
      const int64_t now = Orvo::DateUtils::UtcSecondNow();
      if (egg->HatchStartTime <= 0 || egg->HatchStartTime > now) egg->HatchStartTime = now;
      slots[i] = egg;
      UnlockedIncubatingSlots = std::max(UnlockedIncubatingSlots, static_cast<int>(i) + 1);
    }
  }
  IncubatingEggs = std::move(slots);

  // Reversed, the latest copy is met first and stays: A, B, A ends as B, A.
  std::reverse(OwnedEggs.begin(), OwnedEggs.end());
  std::erase_if(OwnedEggs, [&](EggData& egg) { return !IsNewEgg(egg, met); });
  std::reverse(OwnedEggs.begin(), OwnedEggs.end());
  for (EggData& egg : withoutSlot) {
    if (IsNewEgg(egg, met)) OwnedEggs.push_back(egg);
  }
  // Eggs that lost their slot may still carry a start time, but only those in a slot have a
  // running clock.
  for (EggData& egg : OwnedEggs) egg.HatchStartTime = 0;
}

}  // namespace Quillora
