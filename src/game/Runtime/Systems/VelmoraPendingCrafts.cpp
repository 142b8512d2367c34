/*
 * Carries crafted spells from payment to the player's decision. AddPaid queues them, ShowNext
 * moves the oldest into _shown once that place is free, and SetConflict keeps a crafted spell and
 * its rival while the player chooses. The order of _unseen matters, because MemoryWithoutUnseen
 * rewinds the inventory's craft memory to before its first entry. Save writes a state in which
 * unseen spells were never made, and Restore rebuilds the wait from it against the slots of the
 * inventory.
 */
#include "game/Runtime/Systems/VelmoraPendingCrafts.h"

#include <algorithm>

#include "game/Runtime/PlayerData/VelmoraPlayerModels.h"

namespace Quillora {

using Item = VelmoraPendingCrafts::Item;

bool VelmoraPendingCrafts::IsSameItem(const Item& a, const Item& b) {
  // Two nulls are the same item by pointer. Two distinct objects that both have InstanceId 0 are
  // different, since 0 doesn't count as a number to match by.
  return a == b || (a && b && a->InstanceId != 0 && a->InstanceId == b->InstanceId);
}

// Paid for -------------------------------------------------------------------------------------------------

void VelmoraPendingCrafts::AddPaid(const VelmoraCraftResult& craft, const VelmoraCraftMemory& before) {
  // A promise that was open before the craft is taken as used up by it, so WasPromised tells which
  // promises to give back.
  _unseen.push_back({craft, before.Best, !before.Promised.empty()});
}

void VelmoraPendingCrafts::RemovePaid(const VelmoraCraftResult& craft) {
  if (IsSameItem(_shown.CraftedItem, craft.CraftedItem)) _shown = VelmoraCraftResult::Failed;
  std::erase_if(_unseen,
                [&](const Unseen& other) { return IsSameItem(other.Craft.CraftedItem, craft.CraftedItem); });
}

void VelmoraPendingCrafts::ShowNext(bool isAutos) {
  // A shown craft blocks the next one until RemovePaid clears it.
  if (_shown.Success || _unseen.empty()) return;
  _isAutos = isAutos;
  _shown = _unseen.front().Craft;
  _unseen.erase(_unseen.begin());
}

VelmoraCraftMemory VelmoraPendingCrafts::MemoryWithoutUnseen(const VelmoraInventorySystem& inventory) const {
  VelmoraCraftMemory memory = inventory.Memory();
  if (_unseen.empty()) return memory;
  // The oldest unseen craft knows the best from before the whole batch, so its copy alone undoes
  // them all.
  memory.Best = _unseen.front().BestBefore;
  memory.Count -= UnseenCount();
  std::vector<VelmoraGuaranteedCraft> promised;
  for (const Unseen& unseen : _unseen) {
    // The item is read without a check, so AddPaid needs crafts that hold one.
    const VelmoraItem& spell = *unseen.Craft.CraftedItem;
    if (unseen.WasPromised) promised.push_back({spell.SpellId, spell.Level});
  }
  // Used promises go back in front, in their old order. With Promised [C], Count 12 and unseen A
  // and B, both promised, the result is [A, B, C] and Count 10.
  memory.Promised.insert(memory.Promised.begin(), promised.begin(), promised.end());
  return memory;
}

// The choice between two spells ----------------------------------------------------------------------------

void VelmoraPendingCrafts::SetConflict(int slot, const Item& crafted, const Item& existing) {
  _conflict = {true, true, slot, crafted, existing};
  _previewed = existing;
}

void VelmoraPendingCrafts::ClearConflict() {
  _conflict = VelmoraCraftResult::Failed;
  _previewed = nullptr;
}

Item VelmoraPendingCrafts::FindConflictItem(const Item& item) const {
  if (!item || !HasConflict()) return nullptr;
  // Hands out the object kept here, even if the caller asked with a copy of it.
  if (IsSameItem(item, _conflict.CraftedItem)) return _conflict.CraftedItem;
  return IsSameItem(item, _conflict.ExistingItem) ? _conflict.ExistingItem : nullptr;
}

Item VelmoraPendingCrafts::Other(const Item& item) const {
  return IsSameItem(item, _conflict.CraftedItem) ? _conflict.ExistingItem : _conflict.CraftedItem;
}

// What is in the slot counts more than what is remembered.
Item VelmoraPendingCrafts::Previewed(const VelmoraInventorySystem& inventory) const {
  // The order decides: the slot, then the remembered choice, then the existing spell.
  if (Item item = FindConflictItem(inventory.GetSlot(_conflict.SlotIndex))) return item;
  if (Item item = FindConflictItem(_previewed)) return item;
  return _conflict.ExistingItem ? _conflict.ExistingItem : _conflict.CraftedItem;
}

bool VelmoraPendingCrafts::Preview(const Item& item, VelmoraInventorySystem& inventory) {
  int slot = _conflict.SlotIndex;
  _previewed = item;
  if (IsSameItem(item, _conflict.CraftedItem)) _isAutos = false;  // the player has put it on
  // If the spell is in the slot already, at most the selected slot has to change.
  if (!IsSameItem(inventory.GetSlot(slot), item)) return inventory.ResolveCraftConflictEquip(slot, item);
  if (inventory.EquippedSlotIndex() != slot) inventory.Equip(slot);
  return true;
}

// Between two starts of the game ---------------------------------------------------------------------------

void VelmoraPendingCrafts::Save(VelmoraSpellModel& model, const VelmoraInventorySystem& inventory) const {
  Item previewed = HasConflict() ? Previewed(inventory) : nullptr;
  model.SetPendingCraft(_conflict, previewed ? previewed->InstanceId : 0);
  model.SetPendingManualEquip(_manualEquip);
  model.IsPendingCraftAutos = _isAutos;
  MemoryWithoutUnseen(inventory).SaveTo(model);
  // Comes last because a shown spell takes over the pending craft written above, or goes straight
  // into its empty slot.
  if (!_shown.Success) return;
  if (Item existing = inventory.GetSlot(_shown.SlotIndex)) {
    model.SetPendingCraft({true, true, _shown.SlotIndex, _shown.CraftedItem, existing}, existing->InstanceId);
  } else {
    model.Slots[static_cast<std::size_t>(_shown.SlotIndex)] =
        VelmoraInventorySystem::CloneItem(_shown.CraftedItem);
    model.EquippedSlotIndex = _shown.SlotIndex;
  }
}

void VelmoraPendingCrafts::Restore(const VelmoraSpellModel& model, VelmoraInventorySystem& inventory) {
  auto copy = [](const Item& item) { return VelmoraInventorySystem::CloneItem(item); };
  ClearConflict();
  ClearManualEquip();
  _shown = VelmoraCraftResult::Failed;
  _unseen.clear();
  _isAutos = model.IsPendingCraftAutos;

  if (Item crafted = copy(model.PendingCraftItem); crafted && model.PendingCraftSlotIndex >= 0) {
    Item inSlot = inventory.GetSlot(model.PendingCraftSlotIndex),
         existing = copy(model.PendingCraftExistingItem);
    // A save without the rival takes it from the slot, unless the crafted spell itself is there:
    // then there is nothing to choose.
    if (!existing && !IsSameItem(inSlot, crafted)) existing = copy(inSlot);
    if (existing) {
      SetConflict(model.PendingCraftSlotIndex, crafted, existing);
      // SetConflict has just remembered the existing spell, so the saved number must be applied
      // after it.
      if (crafted->InstanceId == model.PendingCraftPreviewEquippedInstanceId) _previewed = crafted;
      Preview(Previewed(inventory), inventory);
    }
  }

  Item waiting = copy(model.PendingManualEquipItem);
  int slot = model.PendingManualEquipSlotIndex;
  // The spell waits for a tap only if its slot is still empty and no choice is open.
  if (waiting && !HasConflict() && slot >= 0 && !inventory.GetSlot(slot)) SetManualEquip(slot, waiting);
}

}  // namespace Quillora
