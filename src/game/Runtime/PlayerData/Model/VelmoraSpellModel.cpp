/*
 * Lists the saved fields of the spell book, records crafts that wait for the player, and puts
 * loaded data in order. A successful result goes to one of two places: one that needs a choice
 * waits as a pending craft, the other for equipping by hand. Each setter clears its own fields
 * when given a result of the other kind, and leaves the other setter's fields alone. Normalize
 * settles slots and indices first, then refreshes the items in the book and the waiting ones
 * alike.
 */
#include "game/Runtime/PlayerData/Model/VelmoraSpellModel.h"

#include <algorithm>

#include "game/Runtime/Config/ConfigSpell.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"
#include "game/Runtime/Data/VelmoraElementCraftCaches.h"
#include "game/Runtime/Data/VelmoraSpellSubStatService.h"

namespace Quillora {

DESCRIBE(VelmoraGuaranteedCraft) {
  FIELDS(SpellId, Level);
}
DESCRIBE(VelmoraSpellModel) {
  BASE(LocalBaseModel);
  FIELDS(Slots, ElementCraftCaches, EquippedSlotIndex, PendingCraftItem, PendingCraftExistingItem,
         PendingCraftSlotIndex, PendingCraftPreviewEquippedInstanceId, PendingManualEquipItem,
         PendingManualEquipSlotIndex, NextId, TotalCraftCount, GuaranteedCrafts);
}

namespace {

// The model gets items of its own, so later changes to those in the craft result don't reach what
// is saved.
std::shared_ptr<VelmoraItem> Copy(const std::shared_ptr<VelmoraItem>& item) {
  return item ? std::make_shared<VelmoraItem>(*item) : nullptr;
}

// Valid indices are 0 to 7; 8 or -5 becomes -1, which stands for no slot.
int SlotOrNone(int index) {
  return index >= 0 && index < VelmoraSpellModel::SLOT_COUNT ? index : -1;
}

// Beyond it there is no next number; an item without one is known by its spell.
constexpr int LargestId = 1'000'000'000;

// Null is fine, since slots and pending items may be empty. The spell id is replaced by its
// current one before the sub-stats are set up, so they see the final id.
void Refresh(VelmoraItem* item) {
  if (!item) return;
  if (item->InstanceId > LargestId) item->InstanceId = 0;
  if (VelmoraConfigManager::Spell) {
    item->SpellId = VelmoraConfigManager::Spell->NormalizeSpellIdAlias(item->SpellId);
  }
  VelmoraSpellSubStatService::EnsureInitialized(*item);
}

}  // namespace

void VelmoraSpellModel::EnsureSlotCount() {
  // Adds empty slots to a short list and drops those beyond the eighth.
  Slots.resize(SLOT_COUNT);
}

void VelmoraSpellModel::SetPendingCraft(const VelmoraCraftResult& result, int previewEquippedInstanceId) {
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
  // Without the crafted item there is nothing to choose, so the existing item, the slot and the
  // preview id are cleared along with it.
  if (!PendingCraftItem) SetPendingCraft(VelmoraCraftResult::Failed);
  PendingCraftSlotIndex = SlotOrNone(PendingCraftSlotIndex);
  PendingCraftPreviewEquippedInstanceId = std::max(0, PendingCraftPreviewEquippedInstanceId);
  PendingManualEquipSlotIndex = PendingManualEquipItem ? SlotOrNone(PendingManualEquipSlotIndex) : -1;
  // Starts again at 1 beyond the limit, which lies well below the largest int, so counting on
  // can't overflow.
  NextId = NextId > LargestId ? 1 : std::max(1, NextId);
  TotalCraftCount = std::max(0, TotalCraftCount);

  for (const auto& item : Slots) Refresh(item.get());
  // The list copies only the pointers; the refresh still reaches the model's own items.
  for (const auto& item : {PendingCraftItem, PendingCraftExistingItem, PendingManualEquipItem}) {
    Refresh(item.get());
  }

  VelmoraElementCraftCaches caches;
  // Each cache is put in order before it is merged, so the new list is built from repaired values
  // only.
  for (VelmoraElementCraftCache& cache : ElementCraftCaches) {
    cache.Normalize();
    caches.Merge(cache.Element, cache.Rarity, cache.Level);
  }
  ElementCraftCaches = caches.ToList();
}

}  // namespace Quillora
