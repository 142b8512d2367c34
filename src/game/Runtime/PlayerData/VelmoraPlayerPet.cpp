/*
 * Runs the player's pets and eggs: eggs are rolled into pets, and pets take places in the team and
 * grow by eating other pets and eggs. Changes are made in the model's own objects, not in those
 * passed in, and end in SaveAndTell, which saves first and then tells the listeners. An equipped
 * pet is the same object as in PetsOwned, and slots are searched by pointer. Config tables may be
 * missing; then no egg hatches and levels read as 1.
 */
#include "game/Runtime/PlayerData/VelmoraPlayerPet.h"

#include <algorithm>
#include <functional>
#include <limits>
#include <set>
#include <tuple>

#include "engine/base/Math.h"
#include "engine/base/Random.h"
#include "frameworks/core/Utils/DateUtils.h"
#include "frameworks/core/Utils/Texts.h"
#include "game/Runtime/Config/PetTables.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"
#include "game/Runtime/Data/VelmoraDefine.h"
#include "game/Runtime/PlayerData/VelmoraPlayerDataManager.h"

namespace Quillora {

using engine::Random;

const ConfigPetEggRecord* PetHatching::FindRecord(const EggData& egg) {
  return VelmoraConfigManager::PetEgg ? VelmoraConfigManager::PetEgg->Get(egg.Id) : nullptr;
}

bool PetHatching::IsReady(const EggData& egg) {
  const ConfigPetEggRecord* record = FindRecord(egg);
  // An egg of unknown kind is never ready, and one without a hatching time is ready at once.
  // Otherwise the start must be set: from 1000 with 600 seconds it is ready at 1600.
  if (!record || record->HatchTime <= 0) return record != nullptr;
  return egg.HatchStartTime > 0 && Orvo::DateUtils::UtcSecondNow() - egg.HatchStartTime >= record->HatchTime;
}

std::shared_ptr<PetData> PetHatching::Hatch(const EggData& egg) {
  const ConfigPetEggRecord* record = FindRecord(egg);
  // A missing record ends in the type None and so in null, which tells the caller to keep the egg.
  PetRarity rarity = record ? RollRarity(*record) : PetRarity::None;
  PetType type = RollType(rarity);
  if (type == PetType::None) return nullptr;
  return std::make_shared<PetData>(PetData{
      .Uid = Orvo::QDUtils::GenerateUid(), .Type = type, .Exp = 0, .PassiveData = RollPassive(rarity)});
}

PetRarity PetHatching::RollRarity(const ConfigPetEggRecord& record) {
  float total = 0;
  for (auto [rarity, rate] : record.ParsePetRates()) total += std::max(0.0f, rate);
  if (total <= 0) return PetRarity::None;
  // The rates are weights and needn't add up to 1. With 70, 20 and 10 a draw of 85 passes the
  // first at 70 and lands in the second, which reaches to 90.
  float drawn = Random::Range(0.0f, total);
  float sum = 0;
  for (auto [rarity, rate] : record.ParsePetRates()) {
    // Skipped, or a draw of exactly 0 could pick a rarity that has no chance.
    if (rate <= 0) continue;
    sum += rate;
    if (sum >= drawn) return rarity;
  }
  return PetRarity::None;
}

PetType PetHatching::RollType(PetRarity rarity) {
  if (rarity == PetRarity::None || !VelmoraConfigManager::Pet) return PetType::None;
  auto pets = VelmoraConfigManager::Pet->GetByRarity(rarity);
  return pets.IsEmpty() ? PetType::None : pets[Random::Range(0, pets.Count())].Type;
}

PetPassiveData PetHatching::RollPassive(PetRarity rarity) {
  std::vector<const ConfigPetPassiveRecord*> candidates;
  for (const engine::Enumerator& id : engine::TypeOf<PetPassiveId>().Enumerators) {
    auto passive = static_cast<PetPassiveId>(id.Value);
    if (passive == PetPassiveId::None || !VelmoraConfigManager::PetPassive) continue;
    // Only passives that have a record for this rarity take part; with none at all the pet gets
    // PetPassiveId::None and a bonus of 0.
    if (auto* record = VelmoraConfigManager::PetPassive->Get(passive, rarity)) candidates.push_back(record);
  }
  if (candidates.empty()) return {};
  const ConfigPetPassiveRecord& drawn =
      *candidates[static_cast<std::size_t>(Random::Range(0, static_cast<int>(candidates.size())))];
  // The table may give the two ends in either order. A draw of 0.0537 becomes 0.05.
  auto [least, most] = std::minmax(drawn.Min, drawn.Max);
  return {drawn.Id, static_cast<float>(engine::RoundAway(Random::Range(least, most), 2))};
}

namespace {

using Pet = VelmoraPlayerPet::Pet;
using engine::Trim;

// What lies at that place; nothing outside the list.
template <class T>
T At(const std::vector<T>& slots, int index) {
  bool isThere = index >= 0 && index < static_cast<int>(slots.size());
  return isThere ? slots[static_cast<std::size_t>(index)] : T();
}

bool IsSameUid(std::string_view a, std::string_view b) {
  return engine::SameIgnoringCase(Trim(a), Trim(b));
}

template <class Eggs>
auto FindEgg(Eggs& eggs, std::string_view uid) {
  return std::find_if(eggs.begin(), eggs.end(), [&](const EggData& egg) { return IsSameUid(egg.Uid, uid); });
}

// What feeding something of this rarity gives: as much as it would take such a pet itself to reach level 2.
int GetBaseExpByRarity(PetRarity rarity) {
  const auto& levels = VelmoraConfigManager::PetLevelUp;
  const ConfigPetLevelUpRecord* second = levels ? levels->Get(2) : nullptr;
  // Without a price for level 2 the rarity's number decides: 3 gives 30, and 0 still gives 10.
  if (second && second->GetExp(rarity) > 0) return second->GetExp(rarity);
  return 10 * std::max(1, static_cast<int>(rarity));
}

// Everything that can really be fed, each thing once.
struct Meal {
  int64_t Exp = 0;
  PetMap Pets;
  std::vector<std::string> EggUids;
};

Meal Prepare(const VelmoraPetModel& model, const PetData& target, const std::vector<Pet>& foodPets,
             const std::vector<EggData>& foodEggs) {
  Meal meal;
  for (const Pet& food : foodPets) {
    // Looks up the owned pet and counts its Exp, not that of the object passed in. Null, pets that
    // aren't owned and the target itself are left out.
    auto owned = food ? model.PetsOwned.find(Trim(food->Uid)) : model.PetsOwned.end();
    if (owned == model.PetsOwned.end() || owned->second.get() == &target) continue;
    const Pet& pet = owned->second;
    // A pet listed twice is refused by the map the second time, so it counts once. One with a base
    // of 20 and 35 Exp gives 55.
    if (meal.Pets.emplace(owned->first, pet).second) {
      meal.Exp += int64_t{GetBaseExpByRarity(pet->GetRarity())} + std::max(0, pet->Exp);
    }
  }

  std::set<std::string_view, engine::AnyCaseLess> eggUids;
  for (const EggData& food : foodEggs) eggUids.insert(Trim(food.Uid));
  for (const EggData& egg : model.OwnedEggs) {
    // Erasing the uid makes each egg count once, and walking OwnedEggs leaves out those that
    // incubate. An egg without a record isn't eaten.
    const ConfigPetEggRecord* record =
        eggUids.erase(Trim(egg.Uid)) > 0 ? PetHatching::FindRecord(egg) : nullptr;
    if (!record) continue;
    meal.EggUids.push_back(egg.Uid);
    // The cast needs both kinds of rarity to be numbered alike.
    meal.Exp += GetBaseExpByRarity(static_cast<PetRarity>(record->Rarity));
  }
  return meal;
}

int ToExp(int64_t exp) {
  // Sums are made in 64 bits and cut here to the largest int, so that Exp can't turn negative.
  return static_cast<int>(std::min<int64_t>(exp, std::numeric_limits<int>::max()));
}

}  // namespace

// Pets -----------------------------------------------------------------------------------------------------

Pet VelmoraPlayerPet::FindOwned(std::string_view uid) const {
  auto found = _model.PetsOwned.find(Trim(uid));
  return found == _model.PetsOwned.end() ? nullptr : found->second;
}

void VelmoraPlayerPet::GetPetsOwned(std::vector<Pet>& buffer) const {
  buffer.clear();
  for (const auto& [uid, pet] : _model.PetsOwned) buffer.push_back(pet);
}

const ConfigPetLevelUpRecord* VelmoraPlayerPet::GetLevelRecord(const PetData& pet) {
  const auto& levels = VelmoraConfigManager::PetLevelUp;
  return levels ? levels->GetByExp(std::max(0, pet.Exp), pet.GetRarity()) : nullptr;
}

int VelmoraPlayerPet::GetLevel(const PetData& pet) {
  const ConfigPetLevelUpRecord* record = GetLevelRecord(pet);
  return record ? std::max(1, record->Level) : 1;
}

void VelmoraPlayerPet::SortBestFirst(std::vector<Pet>& pets) {
  // Ranks are worked out once a pet and negated, so that ascending order puts the best first:
  // rarity 3 at level 7 is (-3, -7) and comes before (-3, -5) and (-2, -40).
  std::vector<std::tuple<int, int, std::string, Pet>> ranked;  // the better, the less
  ranked.reserve(pets.size());
  for (Pet& pet : pets) {
    const int rarity = static_cast<int>(pet->GetRarity()), level = GetLevel(*pet);
    std::string type = engine::EnumName(pet->Type);
    ranked.emplace_back(-rarity, -level, std::move(type), std::move(pet));
  }
  // The pointer takes no part in the comparison, so pets alike in rarity, level and type keep
  // their order.
  std::stable_sort(ranked.begin(), ranked.end(), [](const auto& a, const auto& b) {
    return std::tie(std::get<0>(a), std::get<1>(a), std::get<2>(a)) <
           std::tie(std::get<0>(b), std::get<1>(b), std::get<2>(b));
  });
  for (size_t i = 0; i < pets.size(); ++i) pets[i] = std::move(std::get<Pet>(ranked[i]));
}

void VelmoraPlayerPet::GetEquippedPets(std::vector<Pet>& buffer) const {
  buffer.clear();
  for (const Pet& pet : _model.ListEquipped) {
    if (pet) buffer.push_back(pet);
  }
}

Pet VelmoraPlayerPet::GetEquippedPetAt(int index) const {
  return At(_model.ListEquipped, index);
}

int VelmoraPlayerPet::FindEquippedSlotByUid(std::string_view uid) const {
  Pet pet = FindOwned(uid);
  auto slot = std::find(_model.ListEquipped.begin(), _model.ListEquipped.end(), pet);
  // Without an owned pet the search would stop at an empty slot, since both are null; hence the
  // test of `pet`.
  return pet && slot != _model.ListEquipped.end() ? static_cast<int>(slot - _model.ListEquipped.begin()) : -1;
}

int VelmoraPlayerPet::GetUnlockedPetSlotCount() const {
  VelmoraPlayerDataManager* manager = VelmoraPlayerDataManager::Instance();
  VelmoraPlayerProfile* section = manager ? manager->Profile() : nullptr;
  VelmoraProfileModel profile = section ? section->Model() : VelmoraProfileModel();
  // The chapter is compared first, then the stage: 3-1 is further than 2-9. Before the set-up the
  // place is 1-1.
  auto furthest = std::max(std::pair(profile.LastChapter, profile.LastStage),
                           std::pair(profile.HighestChapter, profile.HighestStage));
  int count = 0;
  for (int slot = 0; slot < VelmoraDefine::MAX_EQUIPPED_PETS; ++slot) {
    auto required = VelmoraDefine::PetSlotUnlock.find(slot);
    if (required == VelmoraDefine::PetSlotUnlock.end() ||
        required->second.IsReachedAt(furthest.first, furthest.second)) {
      ++count;
    }
  }
  return count;
}

bool VelmoraPlayerPet::Equip(const PetData& pet, int index) {
  Pet owned = FindOwned(pet.Uid);
  if (!owned || index < 0 || index >= VelmoraDefine::MAX_EQUIPPED_PETS) return false;
  // Takes the pet out of its old slot first, so that it doesn't stand in two. Whoever was at
  // `index` is still owned, only not equipped.
  std::replace(_model.ListEquipped.begin(), _model.ListEquipped.end(), owned, Pet());
  _model.ListEquipped[static_cast<std::size_t>(index)] = owned;
  SaveAndTell(Changed::EquippedPets);
  return true;
}

bool VelmoraPlayerPet::Unequip(int index) {
  Pet pet = GetEquippedPetAt(index);
  return pet && Unequip(pet->Uid);
}

bool VelmoraPlayerPet::Unequip(std::string_view uid) {
  int slot = FindEquippedSlotByUid(uid);
  if (slot < 0) return false;
  _model.ListEquipped[static_cast<std::size_t>(slot)] = nullptr;
  SaveAndTell(Changed::EquippedPets);
  return true;
}

int VelmoraPlayerPet::CalculateLevelUpExpGain(const PetData& target, const std::vector<Pet>& foodPets,
                                              const std::vector<EggData>& foodEggs) const {
  Pet owned = FindOwned(target.Uid);
  // Goes through the same Prepare as LevelUp, so both count the same food. Nothing is changed
  // here.
  return owned ? ToExp(Prepare(_model, *owned, foodPets, foodEggs).Exp) : 0;
}

bool VelmoraPlayerPet::LevelUp(const PetData& target, const std::vector<Pet>& foodPets,
                               const std::vector<EggData>& foodEggs) {
  Pet owned = FindOwned(target.Uid);
  if (!owned) return false;
  Meal meal = Prepare(_model, *owned, foodPets, foodEggs);
  if (meal.Exp <= 0) return false;
  owned->Exp = ToExp(std::max(0, owned->Exp) + meal.Exp);

  bool wasEquipped = false;
  for (const auto& [uid, pet] : meal.Pets) {
    // Asked before the pet is erased, since FindEquippedSlotByUid finds only owned pets.
    int slot = FindEquippedSlotByUid(uid);
    if (slot >= 0) _model.ListEquipped[static_cast<std::size_t>(slot)] = nullptr;
    wasEquipped |= slot >= 0;
    _model.PetsOwned.erase(uid);
  }
  // Prepare took these uids from this very list, so FindEgg finds them; erasing end() would be
  // undefined.
  for (const std::string& uid : meal.EggUids) _model.OwnedEggs.erase(FindEgg(_model.OwnedEggs, uid));

  SaveAndTell(wasEquipped ? Changed::EquippedPets : Changed::Pets);
  return true;
}

void VelmoraPlayerPet::SaveAndTell(Changed what) {
  // Saved before anybody is told, so that a listener which reads the store finds the new state.
  // EquippedPetsChanged comes last and in addition to DataChanged.
  Save();
  UpdatePetSlotNotice();
  UpdateEggNotice();
  DataChanged();
  if (what == Changed::EquippedPets) EquippedPetsChanged();
}

bool VelmoraPlayerPet::HasPetForTeam() const {
  int unlocked = GetUnlockedPetSlotCount();
  int filled = 0, equipped = 0;
  for (int slot = 0; slot < VelmoraDefine::MAX_EQUIPPED_PETS; ++slot) {
    if (!GetEquippedPetAt(slot)) continue;
    ++equipped;
    // Pets in locked slots count as equipped but fill no open place. With 3 open slots, 2 of them
    // filled and no other pet equipped, it takes a third owned pet for the answer to be true.
    if (slot < unlocked) ++filled;
  }
  return filled < unlocked && equipped < static_cast<int>(_model.PetsOwned.size());
}

void VelmoraPlayerPet::UpdatePetSlotNotice() {
  NoticeChanged(NoticeKey::EquipPetNotice, HasPetForTeam());
}

// Eggs -----------------------------------------------------------------------------------------------------

void VelmoraPlayerPet::GetEggsOwned(std::vector<EggData>& buffer) const {
  buffer = _model.OwnedEggs;
}

void VelmoraPlayerPet::SortBestFirst(std::vector<EggData>& eggs) {
  std::ranges::stable_sort(eggs, std::greater(), [](const EggData& egg) {
    const ConfigPetEggRecord* record = PetHatching::FindRecord(egg);
    return record ? record->Rarity : EggRarity::None;
  });
}

bool VelmoraPlayerPet::AddEggs(const std::vector<EggData>& eggs) {
  std::size_t before = _model.OwnedEggs.size();
  for (const EggData& egg : eggs) {
    std::string uid(Trim(egg.Uid)), id(Trim(egg.Id));
    if (uid.empty()) uid = Orvo::QDUtils::GenerateUid();
    // The list grows as the loop runs, so a uid that comes twice in one call is added once. An egg
    // that incubates isn't added again.
    bool isKnown =
        FindEgg(_model.OwnedEggs, uid) != _model.OwnedEggs.end() || FindIncubatingSlotByEgg(uid) >= 0;
    if (!id.empty() && !isKnown) _model.OwnedEggs.push_back({.Uid = uid, .Id = id});
  }
  if (_model.OwnedEggs.size() == before) return false;
  SaveAndTell();
  return true;
}

bool VelmoraPlayerPet::RemoveEggs(const std::vector<EggData>& eggs) {
  auto isListed = [&](const EggData& egg) { return FindEgg(eggs, egg.Uid) != eggs.end(); };
  // Incubating eggs are left alone, and without a match nothing is saved.
  if (std::erase_if(_model.OwnedEggs, isListed) == 0) return false;
  SaveAndTell();
  return true;
}

int VelmoraPlayerPet::GetUnlockedIncubatingSlotCount() const {
  return std::clamp(_model.UnlockedIncubatingSlots, 1, VelmoraDefine::MAX_INCUBATING_EGGS);
}

bool VelmoraPlayerPet::IsIncubatingSlotUnlocked(int index) const {
  return index >= 0 && index < GetUnlockedIncubatingSlotCount();
}

bool VelmoraPlayerPet::IsIncubatingSlotAvailable(int index) const {
  return IsIncubatingSlotUnlocked(index) && !GetIncubatingEggAt(index);
}

std::optional<EggData> VelmoraPlayerPet::GetIncubatingEggAt(int index) const {
  // Locked slots read as empty, so the searches below see only unlocked ones.
  return IsIncubatingSlotUnlocked(index) ? At(_model.IncubatingEggs, index) : std::nullopt;
}

int VelmoraPlayerPet::GetFirstAvailableIncubatingSlot() const {
  for (int slot = 0; slot < GetUnlockedIncubatingSlotCount(); ++slot) {
    if (IsIncubatingSlotAvailable(slot)) return slot;
  }
  return -1;
}

int VelmoraPlayerPet::FindIncubatingSlotByEgg(std::string_view eggUid) const {
  for (int slot = 0; slot < GetUnlockedIncubatingSlotCount(); ++slot) {
    std::optional<EggData> egg = GetIncubatingEggAt(slot);
    if (egg && IsSameUid(egg->Uid, eggUid)) return slot;
  }
  return -1;
}

int VelmoraPlayerPet::GetIncubatingSlotUnlockCost(int index) const {
  // A cost of 0 means not for sale: open already, or out of range.
  bool isForSale =
      index >= 0 && index < VelmoraDefine::MAX_INCUBATING_EGGS && !IsIncubatingSlotUnlocked(index);
  return isForSale ? VelmoraDefine::EggIncubateSlotPrice : 0;
}

bool VelmoraPlayerPet::TryUnlockIncubatingSlot(int index, VelmoraCurrency& gemCurrency) {
  // Only a count is saved, so slots open in order: with 2 open, index 2 is the one that can be
  // bought, and the count becomes 3.
  bool isNext = index == GetUnlockedIncubatingSlotCount() && index < VelmoraDefine::MAX_INCUBATING_EGGS;
  // Subtract comes last, so that nobody pays for a slot he can't have.
  if (!isNext || !gemCurrency.Subtract(VelmoraDefine::EggIncubateSlotPrice, "UnlockIncubatingSlot")) {
    return false;
  }
  _model.UnlockedIncubatingSlots = index + 1;
  SaveAndTell();
  return true;
}

bool VelmoraPlayerPet::TryIncubateEgg(int index, const EggData& egg) {
  auto owned = FindEgg(_model.OwnedEggs, egg.Uid);
  if (!IsIncubatingSlotAvailable(index) || owned == _model.OwnedEggs.end()) return false;
  // Without a record it could never hatch and would block the slot.
  if (!PetHatching::FindRecord(*owned)) return false;
  owned->HatchStartTime = Orvo::DateUtils::UtcSecondNow();
  _model.IncubatingEggs[static_cast<std::size_t>(index)] = std::move(*owned);
  _model.OwnedEggs.erase(owned);
  SaveAndTell();
  return true;
}

bool VelmoraPlayerPet::HoldsEgg(int index, const EggData& egg) const {
  std::optional<EggData> held = GetIncubatingEggAt(index);
  // A blank uid stands for whatever egg lies there. True also promises that the slot holds one,
  // which the callers rely on when they reach into it.
  return held && (engine::IsBlank(egg.Uid) || IsSameUid(egg.Uid, held->Uid));
}

bool VelmoraPlayerPet::TrySkipIncubatingEgg(int index, const EggData& egg, VelmoraCurrency& gemCurrency,
                                            int gemCost) {
  if (!HoldsEgg(index, egg)) return false;
  EggData& held = *_model.IncubatingEggs[static_cast<std::size_t>(index)];
  const ConfigPetEggRecord* record = PetHatching::FindRecord(held);
  // The record is checked before the payment, and a cost of 0 or less is free.
  if (!record || (gemCost > 0 && !gemCurrency.Subtract(gemCost, "EggSkip"))) return false;
  // Puts the start back by the full time: at 5000 with 600 seconds it becomes 4400, and IsReady
  // holds at once.
  held.HatchStartTime = Orvo::DateUtils::UtcSecondNow() - std::max(0, record->HatchTime);
  SaveAndTell();
  return true;
}

bool VelmoraPlayerPet::TryHatchEgg(int index, const EggData& egg, Pet& hatchedPet) {
  hatchedPet = nullptr;
  if (!HoldsEgg(index, egg)) return false;
  std::optional<EggData>& held = _model.IncubatingEggs[static_cast<std::size_t>(index)];
  // If no pet comes of it, the egg stays in its slot.
  Pet pet = PetHatching::IsReady(*held) ? PetHatching::Hatch(*held) : nullptr;
  if (!pet) return false;
  _model.PetsOwned[pet->Uid] = pet;
  held.reset();
  SaveAndTell();
  hatchedPet = pet;
  return true;
}

int VelmoraPlayerPet::CountReadyEggs() const {
  int count = 0;
  for (int slot = 0; slot < GetUnlockedIncubatingSlotCount(); ++slot) {
    std::optional<EggData> egg = GetIncubatingEggAt(slot);
    if (egg && PetHatching::IsReady(*egg)) ++count;
  }
  return count;
}

bool VelmoraPlayerPet::HasEggForNest() const {
  return !_model.OwnedEggs.empty() && GetFirstAvailableIncubatingSlot() >= 0;
}

void VelmoraPlayerPet::UpdateEggNotice() {
  // Time alone can make an egg ready, and SaveAndTell runs only at a change, so the notice is
  // current only as of the last call.
  NoticeChanged(NoticeKey::IncubateEggNotice, CountReadyEggs() > 0 || HasEggForNest());
}

}  // namespace Quillora
