/*
 * Describes the saved models and puts their contents in order after loading: ranges are held,
 * duplicates merged, and old chapter and book counts turned into today's. A section's Load calls
 * Normalize and saves again if the result differs, so data already in order must come out
 * unchanged. Recounting is put off to a later load while the config table it needs is missing. The
 * pet and egg getters read names, rarity and stats from the tables and have a fallback for each.
 */
#include "game/Runtime/PlayerData/VelmoraPlayerModels.h"

#include <algorithm>
#include <set>

#include "engine/base/Math.h"
#include "frameworks/core/Utils/DateUtils.h"
#include "game/Runtime/Config/BattleTables.h"
#include "game/Runtime/Config/ItemTables.h"
#include "game/Runtime/Config/SpellTables.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"

namespace Quillora {

DESCRIBE(VelmoraProfileModel) {
  BASE(LocalBaseModel);
  FIELDS(LastChapter, LastStage, HighestChapter, HighestStage, ProbabilityLevel, ProbabilityIsUpgrading,
         ProbabilityUpgradeCompleted, ProbabilityUpgradeRemainSeconds, AutoCraftRarityFilterMask,
         AutoCraftRarityFilterInitialized, AutoCraftFeatureUnlocked, GameplayFeatureUnlockNotifiedMask,
         ProbabilityLevelRewardClaimedMask, IdleCollectionElapsedSeconds, IdlePendingTicks, IdleTimerSeconds,
         IdleClaimCooldownRemainSeconds, IdleLastUpdateUnixSeconds, IsCampaignWon, IsVictoryTold,
         ChapterCount, BookLevelCount);
}
DESCRIBE(VelmoraGuaranteedCraft) {
  FIELDS(SpellId, Level);
}
DESCRIBE(VelmoraSpellModel) {
  BASE(LocalBaseModel);
  FIELDS(Slots, ElementCraftCaches, EquippedSlotIndex, PendingCraftItem, PendingCraftExistingItem,
         PendingCraftSlotIndex, PendingCraftPreviewEquippedInstanceId, IsPendingCraftAutos,
         PendingManualEquipItem, PendingManualEquipSlotIndex, NextId, TotalCraftCount, GuaranteedCrafts);
}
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
DESCRIBE(VelmoraDungeonKeyEntry) {
  FIELDS(BucketId, Keys);
}
DESCRIBE(VelmoraDungeonProgressEntry) {
  FIELDS(ModeId, LastCompletedUtcTicks, LastCompletedStage);
}
DESCRIBE(VelmoraDungeonModel) {
  BASE(LocalBaseModel);
  FIELDS(LastRefreshDateKey, KeyEntries, ProgressEntries);
}

namespace {

// A copy of its own, so that later changes to the live spell don't reach the one that waits; null
// stays null.
std::shared_ptr<VelmoraItem> Copy(const std::shared_ptr<VelmoraItem>& item) {
  return item ? std::make_shared<VelmoraItem>(*item) : nullptr;
}

// Slots 0 to 7 are kept, and whatever lies outside them, such as 8 or -5, becomes -1.
int SlotOrNone(int index) {
  return index >= 0 && index < VelmoraSpellModel::SLOT_COUNT ? index : -1;
}

// Beyond it there is no next number; an item without one is known by its spell.
constexpr int LargestId = 1'000'000'000;

void Refresh(VelmoraItem* item) {
  if (!item) return;
  if (item->InstanceId > LargestId) item->InstanceId = 0;
  if (VelmoraConfigManager::Spell) {
    item->SpellId = VelmoraConfigManager::Spell->NormalizeSpellIdAlias(item->SpellId);
  }
  VelmoraSpellSubStatService::EnsureInitialized(*item);
}

// There once were 8 chapters. Those from the sixth on were long, and are 29 lands now: whoever stood in one
// of them goes on in the land that his battle went to.
constexpr int ChaptersNow = 34;

// Lines up the old chapters 6, 7 and 8 as one row of battles and then deals it out to the lands.
// Chapter 7, stage 10 is battle 85 of that row; lands 6 to 14 take 80 of them, which leaves land
// 15, stage 5. Chapters 1 to 5 only go through FindStage.
void CountAnew(const ConfigBattleStageWave& stages, int& chapter, int& stage) {
  constexpr int Divided = 6, LengthOf6 = 75, LengthOf7 = 85;
  if (chapter == 7) stage += LengthOf6;
  if (chapter >= 8) stage += LengthOf6 + LengthOf7;
  chapter = std::min(chapter, Divided);
  // So many of their battles each land got.
  auto lengthOf = [](int land) {
    if (land <= 10) return 8;
    if (land <= 16) return 10;
    return land <= 30 ? 7 : 8;
  };
  // The last land takes whatever is left over, however much it is; FindStage then has the last
  // word on the place.
  while (chapter >= Divided && chapter < ChaptersNow && stage > lengthOf(chapter))
    stage -= lengthOf(chapter++);
  const WaveKey place = stages.FindStage(chapter, stage);
  chapter = place.Chapter;
  stage = place.Stage;
}

// The spell book once had 50 levels. Whoever reached one of them goes on where the odds are no worse, and an
// upgrade that he has paid for leads to where those of the next one are.
constexpr int BookLevelsBefore = 50, BookLevelsAfter = 86;  // more have been added since

// Up to level 20 the number stays, and above it each old level counts for two: 30 becomes 42. With
// a paid upgrade it goes by the level that was paid for, less one: 30 then becomes 43, so that
// finishing leads to 44, where old level 31 lies. Level 50 has no next one and becomes 82.
int CountBookLevelAnew(int level, bool hasPaidForNext) {
  const int next = hasPaidForNext && level < BookLevelsBefore ? 1 : 0;
  const int paid = std::min(level, BookLevelsBefore) + next;
  return (paid <= 20 ? paid : 2 * paid - 18) - next;
}

// Leaves one entry for each id, which has the best of all; `takeBest` raises it to what another one has.
template <class Entry, class TakeBest>
void MergeById(std::vector<Entry>& entries, std::string Entry::* id, TakeBest takeBest) {
  // Ids are compared trimmed and in any letter case, and the first spelling stays: " Daily" with 3
  // keys and "daily" with 5 become "Daily" with 5. Entries with a blank id are dropped.
  std::vector<Entry> merged;
  for (const Entry& entry : entries) {
    std::string_view name = engine::Trim(entry.*id);
    if (name.empty()) continue;
    auto same = std::find_if(merged.begin(), merged.end(),
                             [&](const Entry& other) { return engine::SameIgnoringCase(other.*id, name); });
    if (same == merged.end()) {
      // The new entry starts from its defaults, so `takeBest` lifts negative numbers to 0 as well.
      same = merged.emplace(merged.end());
      (*same).*id = name;
    }
    takeBest(*same, entry);
  }
  entries = std::move(merged);
}

}  // namespace

void VelmoraProfileModel::Normalize() {
  constexpr int Furthest = 1'000'000;  // nobody gets there; one more can still be counted
  LastChapter = std::clamp(LastChapter, 1, Furthest);
  LastStage = std::clamp(LastStage, 1, Furthest);
  // The highest place can't lie behind the last one: with 4-7 as the last and 3-2 as the highest,
  // the highest becomes 4-7.
  HighestChapter = std::max(HighestChapter, LastChapter);
  HighestStage = std::max(HighestStage, HighestChapter == LastChapter ? LastStage : 1);
  // Counted anew just once: ChapterCount marks it as done, or else land 15 would be taken for an
  // old chapter 8 at the next load. Without the stage table the mark stays 0 and the next load
  // tries again.
  if (const auto& stages = VelmoraConfigManager::BattleStageWave; stages && ChapterCount == 0) {
    CountAnew(*stages, LastChapter, LastStage);
    CountAnew(*stages, HighestChapter, HighestStage);
    ChapterCount = ChaptersNow;
  }

  ProbabilityLevel = std::max(1, ProbabilityLevel);
  // A running upgrade can't be finished as well, so the running one wins.
  ProbabilityUpgradeCompleted &= !ProbabilityIsUpgrading;
  ProbabilityUpgradeRemainSeconds =
      ProbabilityIsUpgrading ? std::max(0.0f, ProbabilityUpgradeRemainSeconds) : 0;
  if (const auto& book = VelmoraConfigManager::ProbabilityLevel; book && BookLevelCount == 0) {
    ProbabilityLevel =
        CountBookLevelAnew(ProbabilityLevel, ProbabilityIsUpgrading || ProbabilityUpgradeCompleted);
    BookLevelCount = BookLevelsAfter;
  }
  // Never longer than it takes today.
  if (const auto& book = VelmoraConfigManager::ProbabilityLevel; book && book->Get(ProbabilityLevel)) {
    ProbabilityUpgradeRemainSeconds =
        std::min(ProbabilityUpgradeRemainSeconds, book->Get(ProbabilityLevel)->UpgradeSeconds);
  }

  constexpr int All = VelmoraPlayerProfile::AUTO_CRAFT_FILTER_MAX_MASK;
  AutoCraftRarityFilterMask = std::clamp(AutoCraftRarityFilterMask, 0, All);
  // An empty mask means all only until the flag is set. Afterwards 0 stays 0.
  if (!AutoCraftRarityFilterInitialized && AutoCraftRarityFilterMask == 0) AutoCraftRarityFilterMask = All;
  AutoCraftRarityFilterInitialized = true;

  constexpr auto AutoCraft = GameplayFeatureType::AutoCraft;
  GameplayFeatureUnlockNotifiedMask = std::max(0, GameplayFeatureUnlockNotifiedMask);
  // Only ever switches on: whoever was told of auto-craft, or has come far enough, has it, and
  // nobody loses it. The chapters must have been recounted by now.
  AutoCraftFeatureUnlocked |=
      (GameplayFeatureUnlockNotifiedMask & VelmoraPlayerProfile::ResolveGameplayFeatureBit(AutoCraft)) != 0 ||
      VelmoraDefine::GameplayFeatureUnlock.at(AutoCraft).IsReachedAt(HighestChapter, HighestStage);

  IdleCollectionElapsedSeconds = std::max(0.0f, IdleCollectionElapsedSeconds);
  IdlePendingTicks = std::max(0, IdlePendingTicks);
  IdleTimerSeconds = std::max(0.0f, IdleTimerSeconds);
  IdleClaimCooldownRemainSeconds = std::max(0.0f, IdleClaimCooldownRemainSeconds);
  IdleLastUpdateUnixSeconds = std::max<int64_t>(0, IdleLastUpdateUnixSeconds);
}

void VelmoraSpellModel::EnsureSlotCount() {
  Slots.resize(SLOT_COUNT);
}

void VelmoraSpellModel::SetPendingCraft(const VelmoraCraftResult& result, int previewEquippedInstanceId) {
  // A result that needs a choice waits here, and one that needs none in SetPendingManualEquip.
  // Each clears its own fields when it is given the other kind.
  bool isPending = result.Success && result.RequiresChoice;
  PendingCraftItem = isPending ? Copy(result.CraftedItem) : nullptr;
  PendingCraftExistingItem = isPending ? Copy(result.ExistingItem) : nullptr;
  PendingCraftSlotIndex = isPending ? result.SlotIndex : -1;
  PendingCraftPreviewEquippedInstanceId = isPending ? std::max(0, previewEquippedInstanceId) : 0;
}

void VelmoraSpellModel::SetPendingManualEquip(const VelmoraCraftResult& result) {
  bool isPending = result.Success && !result.RequiresChoice;
  PendingManualEquipItem = isPending ? Copy(result.CraftedItem) : nullptr;
  PendingManualEquipSlotIndex = isPending ? result.SlotIndex : -1;
}

void VelmoraSpellModel::Normalize() {
  EnsureSlotCount();
  EquippedSlotIndex = SlotOrNone(EquippedSlotIndex);
  // Without the crafted spell the other fields of the choice mean nothing, so a failed result
  // clears them.
  if (!PendingCraftItem) SetPendingCraft(VelmoraCraftResult::Failed);
  PendingCraftSlotIndex = SlotOrNone(PendingCraftSlotIndex);
  PendingCraftPreviewEquippedInstanceId = std::max(0, PendingCraftPreviewEquippedInstanceId);
  PendingManualEquipSlotIndex = PendingManualEquipItem ? SlotOrNone(PendingManualEquipSlotIndex) : -1;
  NextId = NextId > LargestId ? 1 : std::max(1, NextId);
  TotalCraftCount = std::max(0, TotalCraftCount);

  for (const auto& item : Slots) Refresh(item.get());
  for (const auto& item : {PendingCraftItem, PendingCraftExistingItem, PendingManualEquipItem}) {
    Refresh(item.get());
  }

  VelmoraElementCraftCaches caches;
  for (VelmoraElementCraftCache& cache : ElementCraftCaches) {
    cache.Normalize();
    caches.Merge(cache.Element, cache.Rarity, cache.Level);
  }
  ElementCraftCaches = caches.ToList();
}

namespace {

std::string NameOf(std::string_view id, const std::string& otherwise) {
  const auto& texts = VelmoraConfigManager::NameAndDescription;
  const ConfigNameAndDescriptionRecord* text = texts ? texts->Get(id) : nullptr;
  return text && !engine::IsBlank(text->Name) ? text->Name : otherwise;
}

}  // namespace

std::string PetData::GetName() const {
  const std::string type = engine::EnumName(Type);
  return NameOf(type, type);
}

std::string EggData::GetName() const {
  return NameOf(engine::Trim(Id), "Egg");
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
  // Negative table values count as 0, and the product is rounded to two places: 12.5 times 1.5
  // gives 18.75. Without a level record the factor is 1, so the base value stands.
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
  // The uid is only noted once the id is known to be there, so an egg without a kind can't push
  // out a proper one with the same uid.
  return !egg.Uid.empty() && !egg.Id.empty() && met.insert(egg.Uid).second;
}

}  // namespace

void VelmoraPetModel::Normalize() {
  PetMap pets;
  // Filed anew under the pet's own uid, whatever the old key was. If two pets share a uid, the
  // later one in the old order stays.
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
    // The slot then shares the very object in PetsOwned, so a gain in Exp shows in both places.
    // VelmoraPlayerPet also finds equipped pets by comparing pointers.
    slot = owned == PetsOwned.end() ? nullptr : owned->second;
  }

  // An egg that is in several places stays in a slot, or else where it arrived last.
  Uids met;
  EggSlots slots(VelmoraDefine::MAX_INCUBATING_EGGS);
  std::vector<EggData> withoutSlot;
  UnlockedIncubatingSlots = std::clamp(UnlockedIncubatingSlots, 1, VelmoraDefine::MAX_INCUBATING_EGGS);
  for (std::size_t i = 0; i < IncubatingEggs.size(); ++i) {
    std::optional<EggData>& egg = IncubatingEggs[i];
    if (!egg) continue;
    if (i >= slots.size()) {
      withoutSlot.push_back(*egg);
    } else if (IsNewEgg(*egg, met)) {
      slots[i] = egg;
      // An egg must not lie in a locked slot, where it can't be reached: one at index 2 raises the
      // count to at least 3.
      UnlockedIncubatingSlots = std::max(UnlockedIncubatingSlots, static_cast<int>(i) + 1);
    }
  }
  IncubatingEggs = std::move(slots);
  FollowClock();

  // Reversed, so that the last of several copies is met first and kept: A, B, A ends as B, A. Eggs
  // in a slot were met before and drop out here.
  std::reverse(OwnedEggs.begin(), OwnedEggs.end());
  std::erase_if(OwnedEggs, [&](EggData& egg) { return !IsNewEgg(egg, met); });
  std::reverse(OwnedEggs.begin(), OwnedEggs.end());
  for (EggData& egg : withoutSlot) {
    if (IsNewEgg(egg, met)) OwnedEggs.push_back(egg);
  }
  for (EggData& egg : OwnedEggs) egg.HatchStartTime = 0;
}

void VelmoraPetModel::FollowClock() {
  const int64_t now = Orvo::DateUtils::UtcSecondNow();
  for (std::optional<EggData>& egg : IncubatingEggs) {
    // Without a start, or with one in the future, hatching begins now: at 400 a start of 500
    // becomes 400. Earlier starts stay.
    if (egg && (egg->HatchStartTime <= 0 || egg->HatchStartTime > now)) egg->HatchStartTime = now;
  }
}

void VelmoraDungeonModel::Normalize() {
  LastRefreshDateKey = std::max(0, LastRefreshDateKey);
  MergeById(KeyEntries, &VelmoraDungeonKeyEntry::BucketId,
            [](auto& best, const auto& entry) { best.Keys = std::max(best.Keys, entry.Keys); });
  MergeById(ProgressEntries, &VelmoraDungeonProgressEntry::ModeId, [](auto& best, const auto& entry) {
    // Each number is raised on its own: ticks 100 with stage 2 and ticks 50 with stage 7 give 100
    // and 7.
    best.LastCompletedUtcTicks = std::max(best.LastCompletedUtcTicks, entry.LastCompletedUtcTicks);
    best.LastCompletedStage = std::max(best.LastCompletedStage, entry.LastCompletedStage);
  });
}

int VelmoraPlayerProfile::ResolveGameplayFeatureBit(GameplayFeatureType type) {
  // Feature 1 has the value 1, feature 3 has 4. Numbers outside 1 to 30 get no bit, which keeps
  // the mask positive; 0 matches nothing when it is tested.
  int number = static_cast<int>(type);
  return number >= 1 && number <= 30 ? 1 << (number - 1) : 0;
}

}  // namespace Quillora
