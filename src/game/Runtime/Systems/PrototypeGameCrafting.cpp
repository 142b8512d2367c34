/*
 * Pays for crafts, keeps their results until they are decided on, and passes the outcome to
 * inventory, wallet and battle. A craft costs one essence and lands among the paid crafts of
 * PendingCrafts. ApplyCraftResult then puts it into its slot if that is empty, or else makes it a
 * conflict with the item there, while SetPendingManualEquipCraft keeps it waiting for an empty
 * slot. Selling one of its two items ends a conflict. SaveSpellsAndTell and SettleLoadout save
 * before they tell the listeners, so these see a state that is already stored.
 */
#include "game/Runtime/Battle/VelmoraBattleManager.h"
#include "game/Runtime/Config/SpellTables.h"
#include "game/Runtime/Systems/VelmoraPrototypeGame.h"

// What the main game object does for crafting.

namespace Quillora {

using Item = VelmoraPrototypeGame::Item;
using PendingCraftType = VelmoraPrototypeGame::PendingCraftType;

// Crafting -------------------------------------------------------------------------------------------------

// Pays for it only if it succeeds.
bool VelmoraPrototypeGame::Craft(VelmoraCraftResult& result, const VelmoraItems* slots) {
  result = VelmoraCraftResult::Failed;
  // Taken in advance, so that no craft is tried without essence; a failed one gets it back below.
  if (!_state->Wallet.TrySpend(CurrencyType::Essence, 1)) return false;
  // The memory from before the craft is stored with it, for the case that TakeBackUnseenCrafts has
  // to undo it.
  const VelmoraCraftMemory before = _state->Inventory.Memory();
  result = _state->Inventory.TryCraftPreview(_state->Probability, slots);
  if (result.Success) {
    _state->PendingCrafts.AddPaid(result, before);
  } else {
    _state->Wallet.Add(CurrencyType::Essence, 1);
  }
  return result.Success;
}

bool VelmoraPrototypeGame::CraftVelmora(VelmoraCraftResult& result) {
  result = VelmoraCraftResult::Failed;
  if (!_initialized || HasPendingCraft()) return false;
  TakeBackUnseenCrafts();  // they would have come after this one
  if (!Craft(result, nullptr)) return false;
  _state->PendingCrafts.ShowNext(false);
  SaveSpellsAndTell();
  return true;
}

int VelmoraPrototypeGame::CraftVelmoraBatch(int requestedCount,
                                            std::vector<VelmoraCraftResult>& outputResults) {
  outputResults.clear();
  if (!_initialized || HasPendingCraft()) return 0;
  // A copy of the slots, in which each craft finds the places taken that earlier ones of the batch will take.
  VelmoraItems slots = _state->Inventory.CreateSlotSnapshot();
  VelmoraCraftResult result;
  // Ends at the requested count, at the first failed craft or when the essence runs out: 5
  // requested with 3 essence give at most 3.
  while (static_cast<int>(outputResults.size()) < requestedCount && Craft(result, &slots)) {
    outputResults.push_back(result);
    // Only a craft that needs no choice takes its place in the copy; otherwise the older item
    // stays there for the next crafts to meet.
    if (!result.RequiresChoice) slots[static_cast<size_t>(result.SlotIndex)] = result.CraftedItem;
  }
  // The whole batch is saved and announced once, not once per craft.
  if (!outputResults.empty()) SaveSpellsAndTell();
  return static_cast<int>(outputResults.size());
}

VelmoraCraftResult VelmoraPrototypeGame::GetShownCraft() const {
  return _state ? _state->PendingCrafts.Shown() : VelmoraCraftResult::Failed;
}

bool VelmoraPrototypeGame::ShowNextCraft() {
  // The craft on show has to be dealt with first; until then the next one stays unseen.
  if (!HasUnseenCrafts() || GetShownCraft().Success) return false;
  _state->PendingCrafts.ShowNext(true);
  SaveSpellsAndTell();
  return true;
}

void VelmoraPrototypeGame::TakeBackUnseenCrafts() {
  if (!HasUnseenCrafts()) return;
  VelmoraPendingCrafts& pending = _state->PendingCrafts;
  // Each craft cost 1 essence, so the count is also the refund. Count and memory must both be read
  // before ForgetUnseen drops the crafts that they come from.
  const int price = pending.UnseenCount();
  _state->Inventory.Remember(pending.MemoryWithoutUnseen(_state->Inventory));
  pending.ForgetUnseen();
  _state->Wallet.Add(CurrencyType::Essence, price);
  SaveSpellsAndTell();
}

int VelmoraPrototypeGame::GetAutoCraftBatchSize() const {
  const ConfigProbabilityLevelRecord* level = _state ? _state->Probability.CurrentConfig() : nullptr;
  // At least 1, even without a state or a config for the level, so a caller can use it as a batch
  // count as it is.
  return level ? std::max(level->AutoCraftBatchCount, 1) : 1;
}

// Guards the methods that take a result from outside: they use its item and its slot index without
// checking them again.
static bool IsCraftForSlot(const VelmoraCraftResult& result) {
  return result.Success && result.CraftedItem && result.SlotIndex >= 0 &&
         result.SlotIndex < VelmoraInventorySystem::SLOT_COUNT;
}

bool VelmoraPrototypeGame::ApplyCraftResult(const VelmoraCraftResult& result) {
  if (!_initialized || !IsCraftForSlot(result)) return false;
  VelmoraPendingCrafts& pending = _state->PendingCrafts;
  // From here on the conflict or the inventory holds the craft; if it stayed among the paid ones,
  // it would be held twice.
  pending.RemovePaid(result);
  if (Item existing = _state->Inventory.GetSlot(result.SlotIndex)) {
    pending.SetConflict(result.SlotIndex, result.CraftedItem, existing);
  } else {
    // The slot is empty, so the item goes in as a success that needs no choice and replaces
    // nothing.
    if (!_state->Inventory.ApplyCraftResult({true, false, result.SlotIndex, result.CraftedItem, nullptr}))
      return false;
    pending.ClearConflict();
  }
  pending.ClearManualEquip();
  SaveSpellsAndTell();
  return true;
}

void VelmoraPrototypeGame::SaveSpellsAndTell() {
  _saves.SaveSpells(*_state);
  OnStateChanged();
}

void VelmoraPrototypeGame::SettleLoadout() {
  // The battle gets the new spells first, with HP not reset; the power is refreshed before the
  // listeners are told, so that they don't read the old one.
  ApplyPlayerLoadout(false);
  _saves.SaveSpells(*_state);
  RefreshPower(true);
  OnStateChanged();
}

void VelmoraPrototypeGame::ApplyPlayerLoadout(bool resetHp) {
  if (_battleManager) _battleManager->ApplyPlayerLoadout(_state->Inventory.GetEquipped(), resetHp);
}

// Crafts that wait for the player --------------------------------------------------------------------------

PendingCraftType VelmoraPrototypeGame::GetPendingCraftType() const {
  // If both kinds are waiting, the conflict comes first.
  if (_state && _state->PendingCrafts.HasConflict()) return PendingCraftType::ConflictChoice;
  return HasPendingManualEquipCraft() ? PendingCraftType::ManualEquip : PendingCraftType::None;
}

bool VelmoraPrototypeGame::HasPendingManualEquipCraft() const {
  return _state && _state->PendingCrafts.HasManualEquip();
}

VelmoraCraftResult VelmoraPrototypeGame::GetPendingCraftConflict() const {
  return _state ? _state->PendingCrafts.Conflict() : VelmoraCraftResult::Failed;
}

VelmoraCraftResult VelmoraPrototypeGame::GetPendingManualEquipCraft() const {
  return _state ? _state->PendingCrafts.ManualEquip() : VelmoraCraftResult::Failed;
}

bool VelmoraPrototypeGame::TryGetPendingCraft(VelmoraCraftResult& result, PendingCraftType& type) const {
  type = GetPendingCraftType();
  result =
      type == PendingCraftType::ConflictChoice ? GetPendingCraftConflict() : GetPendingManualEquipCraft();
  return type != PendingCraftType::None;
}

bool VelmoraPrototypeGame::SetPendingManualEquipCraft(const VelmoraCraftResult& result) {
  if (!_initialized || !IsCraftForSlot(result) || result.RequiresChoice) return false;
  // A taken slot calls for a choice between two items, which ApplyCraftResult sets up instead.
  if (_state->Inventory.GetSlot(result.SlotIndex)) return false;
  VelmoraPendingCrafts& pending = _state->PendingCrafts;
  const VelmoraCraftResult& waiting = pending.ManualEquip();
  // Asking again for the craft that already waits succeeds without another save or event, so a
  // caller may repeat the call.
  if (waiting.Success && waiting.SlotIndex == result.SlotIndex &&
      VelmoraPendingCrafts::IsSameItem(waiting.CraftedItem, result.CraftedItem)) {
    return true;
  }
  pending.RemovePaid(result);
  pending.SetManualEquip(result.SlotIndex, result.CraftedItem);
  SaveSpellsAndTell();
  return true;
}

void VelmoraPrototypeGame::ClearPendingManualEquipCraft() {
  if (!HasPendingManualEquipCraft()) return;
  _state->PendingCrafts.ClearManualEquip();
  SaveSpellsAndTell();
}

void VelmoraPrototypeGame::ClearPendingCraft() {
  if (!HasPendingCraft()) return;
  _state->PendingCrafts.ClearConflict();
  _state->PendingCrafts.ClearManualEquip();
  SaveSpellsAndTell();
}

void VelmoraPrototypeGame::LeavePendingCraftToPlayer() {
  if (!_state || !_state->PendingCrafts.IsConflictAutos()) return;
  _state->PendingCrafts.LeaveConflictToPlayer();
  // Saved without OnStateChanged, so listeners don't hear of this change from here.
  _saves.SaveSpells(*_state);
}

bool VelmoraPrototypeGame::TryGetPendingCraftPreview(VelmoraCraftResult& conflict, Item& previewedItem,
                                                     int& previewedSlot) const {
  conflict = GetPendingCraftConflict();
  previewedItem = nullptr;
  // Without a conflict the caller gets false, no item, and the equipped slot, or -1 if there is no
  // state.
  previewedSlot = _state ? _state->Inventory.EquippedSlotIndex() : -1;
  if (!HasPendingCraftConflict()) return false;
  previewedItem = _state->PendingCrafts.Previewed(_state->Inventory);
  previewedSlot = conflict.SlotIndex;
  return true;
}

bool VelmoraPrototypeGame::SetPendingCraftEquipped(const Item& item) {
  if (!_initialized) return false;
  VelmoraPendingCrafts& pending = _state->PendingCrafts;
  // Finds the conflict's own item for the one passed in. Null, and so refused, if it is neither of
  // the two.
  Item chosen = pending.FindConflictItem(item);
  if (!chosen) return false;
  // Already the chosen one, so nothing is applied, saved or announced again.
  if (chosen == pending.Previewed(_state->Inventory)) return true;
  if (!pending.Preview(chosen, _state->Inventory)) return false;
  SettleLoadout();
  return true;
}

bool VelmoraPrototypeGame::ResolvePendingCraftEquip() {
  return SetPendingCraftEquipped(GetPendingCraftConflict().CraftedItem);
}

bool VelmoraPrototypeGame::ResolvePendingCraftSell(int& soldGold) {
  soldGold = 0;
  if (!HasPendingCraftConflict()) return false;
  VelmoraPendingCrafts& pending = _state->PendingCrafts;
  // What is sold follows from the preview: if the crafted item is previewed, the existing one
  // goes, and the other way round.
  Item kept = pending.Previewed(_state->Inventory), sold = pending.Other(kept);
  if (!pending.Preview(kept, _state->Inventory)) return false;
  soldGold = _state->Inventory.GetSellGold(sold);
  _state->Wallet.Add(CurrencyType::Gold, soldGold);
  // Cleared before SettleLoadout saves, so that the save doesn't hold a conflict whose item has
  // already been paid for.
  pending.ClearConflict();
  SettleLoadout();
  return true;
}

bool VelmoraPrototypeGame::ResolvePendingCraftSelection(bool keepCraftedEquipped, int& soldGold) {
  soldGold = 0;
  VelmoraCraftResult conflict = GetPendingCraftConflict();
  // The choice has to come first, as the sale goes by the preview. With keepCraftedEquipped false,
  // the existing item is chosen and the crafted one sold. If the choice is refused, nothing is
  // sold and soldGold stays 0.
  bool isChosen = SetPendingCraftEquipped(keepCraftedEquipped ? conflict.CraftedItem : conflict.ExistingItem);
  return isChosen && ResolvePendingCraftSell(soldGold);
}

bool VelmoraPrototypeGame::WouldAutoSell() const {
  // The conflict is checked first, since only then is there a crafted item to ask for its rarity.
  // True if that rarity isn't in the auto-craft filter.
  return HasPendingCraftConflict() &&
         !HasAutoCraftRarityFilter(GetPendingCraftConflict().CraftedItem->GetRarity());
}

void VelmoraPrototypeGame::EquipSlot(int index) {
  if (!_initialized) return;
  _state->PendingCrafts.ForgetPreview();
  _state->Inventory.Equip(index);
  // During a conflict the battle may still be using the previewed spell, which was forgotten
  // above, so it gets the loadout again.
  if (HasPendingCraftConflict()) ApplyPlayerLoadout(false);
  OnStateChanged();
}

}  // namespace Quillora
