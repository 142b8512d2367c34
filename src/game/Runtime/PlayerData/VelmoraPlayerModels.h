#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Text.h"
#include "frameworks/core/LocalPlayerData/LocalPlayerData.h"
#include "game/Runtime/Config/PetTables.h"
#include "game/Runtime/Data/VelmoraDefine.h"
#include "game/Runtime/Data/VelmoraItem.h"

// What is saved of the player, and its sections but for that of pets.

namespace Quillora {

// How far the player has come in the main game. Saved under "QL_Profile".
struct VelmoraProfileModel : Orvo::LocalBaseModel {
  int LastChapter = 1;  // the battle begins here again
  int LastStage = 1;
  int HighestChapter = 1;
  int HighestStage = 1;  // within the highest chapter

  int ProbabilityLevel = 1;
  bool ProbabilityIsUpgrading = false;
  bool ProbabilityUpgradeCompleted = false;  // and not yet applied
  float ProbabilityUpgradeRemainSeconds = 0;

  int AutoCraftRarityFilterMask = 0;              // bit r - 1: auto-craft keeps spells of rarity r
  bool AutoCraftRarityFilterInitialized = false;  // before that, the mask means all
  bool AutoCraftFeatureUnlocked = false;
  int GameplayFeatureUnlockNotifiedMask = 0;  // bit f - 1: the player was told of feature f
  int ProbabilityLevelRewardClaimedMask = 0;  // bit L: the reward of probability level L was given

  float IdleCollectionElapsedSeconds = 0;  // collected and not yet claimed
  int IdlePendingTicks = 0;                // the same as older versions wrote it: periods of 5 seconds
  float IdleTimerSeconds = 0;              // and the seconds left over
  float IdleClaimCooldownRemainSeconds = 0;
  int64_t IdleLastUpdateUnixSeconds = 0;  // of the last save, whatever it was for

  bool IsCampaignWon = false;  // the last king has fallen
  bool IsVictoryTold = false;

  int ChapterCount = 0;    // how the chapters above are counted: 0 as long as there were 8, 34 since then
  int BookLevelCount = 0;  // the same for the probability level: 0 as long as there were 50, 86 since then
  DESCRIBED(VelmoraProfileModel)

  void Normalize();
};

// A spell that the next craft gives for sure.
struct VelmoraGuaranteedCraft {
  std::string SpellId;
  int Level = 1;
  DESCRIBED(VelmoraGuaranteedCraft)
};

// The spell book, and crafted spells that the player hasn't decided on. Saved under "QL_Spell".
//
// A craft is paid before it is decided. So whoever crafts puts the result in here, before the frame ends:
// then neither the spell nor its price can be lost with the process.
struct VelmoraSpellModel : Orvo::LocalBaseModel {
  static constexpr int SLOT_COUNT = 8;

  VelmoraItems Slots = VelmoraItems(SLOT_COUNT);
  std::vector<VelmoraElementCraftCache> ElementCraftCaches;  // by element
  int EquippedSlotIndex = -1;

  // Waits for the choice between it and the slot's spell. The id tells which of the two is shown as equipped.
  std::shared_ptr<VelmoraItem> PendingCraftItem;
  std::shared_ptr<VelmoraItem> PendingCraftExistingItem;
  int PendingCraftSlotIndex = -1;
  int PendingCraftPreviewEquippedInstanceId = 0;
  bool IsPendingCraftAutos = false;  // auto-craft has made it and asked nobody
  // Waits to be put into an empty slot by hand.
  std::shared_ptr<VelmoraItem> PendingManualEquipItem;
  int PendingManualEquipSlotIndex = -1;

  int NextId = 1;
  int TotalCraftCount = 0;
  std::vector<VelmoraGuaranteedCraft> GuaranteedCrafts;  // in the order in which they will come
  DESCRIBED(VelmoraSpellModel)

  void EnsureSlotCount();
  // Keeps copies of the craft's spells. A failed result, or one of the other kind, clears it.
  void SetPendingCraft(const VelmoraCraftResult& result, int previewEquippedInstanceId = 0);
  void SetPendingManualEquip(const VelmoraCraftResult& result);

  void Normalize();
};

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

  std::string GetName() const;
  PetRarity GetRarity() const;   // Common if the tables don't know it
  PetStats GetPetStats() const;  // at its level; nothing if the tables don't know it
};

struct EggData {
  std::string Uid;
  std::string Id;              // its kind, in the egg table
  int64_t HatchStartTime = 0;  // UTC seconds; 0 while nobody hatches it
  DESCRIBED(EggData)

  std::string GetName() const;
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
  void FollowClock();  // once a wrong clock was corrected, so that no egg has to wait for days
};

struct VelmoraDungeonKeyEntry {
  std::string BucketId;  // in any letter case
  int Keys = 0;
  DESCRIBED(VelmoraDungeonKeyEntry)
};

struct VelmoraDungeonProgressEntry {
  std::string ModeId;                 // in any letter case
  int64_t LastCompletedUtcTicks = 0;  // 0: never
  int LastCompletedStage = 0;         // counted through all chapters
  DESCRIBED(VelmoraDungeonProgressEntry)
};

// Dungeon keys and progress: one entry a key bucket, one a mode. Saved under "QL_Dungeon".
struct VelmoraDungeonModel : Orvo::LocalBaseModel {
  int LastRefreshDateKey = 0;  // the UTC day of the last daily keys, as 20260131
  std::vector<VelmoraDungeonKeyEntry> KeyEntries;
  std::vector<VelmoraDungeonProgressEntry> ProgressEntries;
  DESCRIBED(VelmoraDungeonModel)

  void Normalize();
};

// A saved section of the game. Its model puts itself in order when it is loaded, and is only saved again if
// that changed something.
template <class T>
class VelmoraPlayerSection : public Orvo::PlayerBase<T> {
public:
  using Orvo::PlayerBase<T>::PlayerBase;

  T& Model() { return this->_model; }
  const T& Model() const { return this->_model; }

  // Nothing was saved yet, or nothing that could be read.
  bool IsNew() const { return _isNew; }

  void Load() override {
    Orvo::PlayerBase<T>::Load();
    const bool isNew = this->_model.Version == 0;
    std::string loaded = engine::ToJson(this->_model);
    this->_model.Normalize();
    if (engine::ToJson(this->_model) != loaded) this->Save();
    _isNew = isNew;  // putting it in order may have saved it
  }
  void Save() override {
    Orvo::PlayerBase<T>::Save();
    _isNew = false;
  }

private:
  bool _isNew = true;
};

// Written by the main game object alone; everybody may read.
class VelmoraPlayerProfile : public VelmoraPlayerSection<VelmoraProfileModel> {
public:
  static constexpr int AUTO_CRAFT_FILTER_MAX_MASK = 1023;  // all ten rarities
  static constexpr const char* MODEL_KEY = "QL_Profile";

  VelmoraPlayerProfile() : VelmoraPlayerSection(MODEL_KEY) {}

  // Its bit in GameplayFeatureUnlockNotifiedMask; 0 for what is no feature.
  static int ResolveGameplayFeatureBit(GameplayFeatureType type);
};

// Written by the main game object alone.
class VelmoraPlayerSpell : public VelmoraPlayerSection<VelmoraSpellModel> {
public:
  static constexpr const char* MODEL_KEY = "QL_Spell";

  VelmoraPlayerSpell() : VelmoraPlayerSection(MODEL_KEY) {}
};

// Dungeons change the model themselves, then save it.
class VelmoraPlayerDungeon : public VelmoraPlayerSection<VelmoraDungeonModel> {
public:
  static constexpr const char* MODEL_KEY = "QL_Dungeon";

  VelmoraPlayerDungeon() : VelmoraPlayerSection(MODEL_KEY) {}
};

}  // namespace Quillora
