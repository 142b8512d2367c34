#pragma once

#include <memory>

#include "engine/base/Callback.h"
#include "game/Runtime/PlayerData/VelmoraPlayerModels.h"

namespace Quillora {

class VelmoraCurrency;
struct ConfigPetEggRecord;
struct ConfigPetLevelUpRecord;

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

// What the player may have to see to; the keys of the red badges.
enum class NoticeKey { EquipPetNotice = 1, IncubateEggNotice, FeedPetNotice };

// The player's pets and eggs: a pet hatches from an egg, fights in one of three slots, and grows by being fed
// others. What succeeds is saved and told at once; what can't be done changes nothing.
//
// Pets are the same objects wherever they are, so a fed pet has grown in its slot too. Pets and eggs are told
// apart by their uid, in any letter case.
class VelmoraPlayerPet : public VelmoraPlayerSection<VelmoraPetModel> {
public:
  using Pet = std::shared_ptr<PetData>;
  static constexpr const char* MODEL_KEY = "QL_Pet";

  engine::Event<> DataChanged;  // any pet or egg
  engine::Event<> EquippedPetsChanged;
  engine::Event<NoticeKey, bool> NoticeChanged;  // whether there is something to be seen to

  VelmoraPlayerPet() : VelmoraPlayerSection(MODEL_KEY) {}
  // Pets. Lists are filled anew.
  void GetPetsOwned(std::vector<Pet>& buffer) const;
  Pet FindOwned(std::string_view uid) const;
  static const ConfigPetLevelUpRecord* GetLevelRecord(const PetData& pet);  // none without the table
  static int GetLevel(const PetData& pet);                                  // 1 without the table
  static void SortBestFirst(std::vector<Pet>& pets);

  // Slots. Progress in the campaign opens them, but Equip doesn't ask for that.
  void GetEquippedPets(std::vector<Pet>& buffer) const;  // without the gaps
  Pet GetEquippedPetAt(int index) const;
  int FindEquippedSlotByUid(std::string_view uid) const;  // -1 for none
  int GetUnlockedPetSlotCount() const;
  bool Equip(const PetData& pet, int index);  // out of its old slot, too
  bool Unequip(int index);
  bool Unequip(std::string_view uid);

  // Feeding. A pet gives what its rarity is worth and all that it was fed, an egg what its rarity is worth.
  int CalculateLevelUpExpGain(const PetData& target, const std::vector<Pet>& foodPets,
                              const std::vector<EggData>& foodEggs) const;
  bool LevelUp(const PetData& target, const std::vector<Pet>& foodPets, const std::vector<EggData>& foodEggs);

  // Eggs that nobody hatches yet. Those without a uid get one.
  void GetEggsOwned(std::vector<EggData>& buffer) const;
  static void SortBestFirst(std::vector<EggData>& eggs);  // of equal ones, the oldest
  bool AddEggs(const std::vector<EggData>& eggs);
  bool RemoveEggs(const std::vector<EggData>& eggs);

  // Incubation slots, bought in their order.
  int GetUnlockedIncubatingSlotCount() const;
  bool IsIncubatingSlotUnlocked(int index) const;
  bool IsIncubatingSlotAvailable(int index) const;  // unlocked and empty
  std::optional<EggData> GetIncubatingEggAt(int index) const;
  int GetFirstAvailableIncubatingSlot() const;                 // -1 for none
  int FindIncubatingSlotByEgg(std::string_view eggUid) const;  // -1 for none
  int GetIncubatingSlotUnlockCost(int index) const;            // gems
  bool TryUnlockIncubatingSlot(int index, VelmoraCurrency& gemCurrency);

  // Hatching. An egg without a uid stands for whatever lies in the slot.
  bool TryIncubateEgg(int index, const EggData& egg);
  bool TrySkipIncubatingEgg(int index, const EggData& egg, VelmoraCurrency& gemCurrency, int gemCost);
  bool TryHatchEgg(int index, const EggData& egg, Pet& hatchedPet);

  int CountReadyEggs() const;  // in their nests
  bool HasEggForNest() const;  // an empty one
  bool HasPetForTeam() const;  // an empty place, and one that could take it
  // Raises NoticeChanged if needed. Call it when progress has opened a slot or time has made an egg ready.
  void UpdatePetSlotNotice();
  void UpdateEggNotice();

private:
  enum class Changed { Pets, EquippedPets };

  bool HoldsEgg(int index, const EggData& egg) const;
  void SaveAndTell(Changed what = Changed::Pets);
};

}  // namespace Quillora
