#pragma once

#include <memory>
#include <vector>

#include "game/Runtime/Systems/VelmoraInventorySystem.h"

namespace Quillora {

// Spells that are paid for, but not yet the player's own. Screens ask for them here and keep no copies.
//
// At first a spell is only paid for and unseen. Unseen spells of a batch can be refunded as if they had never
// been made, so the saved game knows only their price. As soon as a spell is shown, the saved game has it in
// the place where it will go.
//
// Then it waits for a tap on its empty slot, or for the choice between it and the spell in its slot. During
// that choice, the one that the player tries is in the slot; the other is kept here.
class VelmoraPendingCrafts {
public:
  using Item = std::shared_ptr<VelmoraItem>;

  // Items are copied when they are saved: the same one has the same number.
  static bool IsSameItem(const Item& a, const Item& b);

  bool HasConflict() const { return _conflict.Success; }
  const VelmoraCraftResult& Conflict() const { return _conflict; }  // Failed for none
  void SetConflict(int slot, const Item& crafted, const Item& existing);
  void ClearConflict();
  // Auto-craft has made its spell, and the player hasn't been asked about it.
  bool IsConflictAutos() const { return HasConflict() && _isAutos; }
  void LeaveConflictToPlayer() { _isAutos = false; }
  // None if it isn't one of the two.
  Item FindConflictItem(const Item& item) const;
  Item Other(const Item& item) const;  // the other one of the two
  // The one of the two that counts as equipped.
  Item Previewed(const VelmoraInventorySystem& inventory) const;
  void ForgetPreview() { _previewed = nullptr; }
  // Puts it into the slot.
  bool Preview(const Item& item, VelmoraInventorySystem& inventory);

  bool HasManualEquip() const { return _manualEquip.Success; }
  const VelmoraCraftResult& ManualEquip() const { return _manualEquip; }
  void SetManualEquip(int slot, const Item& crafted) { _manualEquip = {true, false, slot, crafted, nullptr}; }
  void ClearManualEquip() { _manualEquip = VelmoraCraftResult::Failed; }

  // Paid for. `before`: what the book remembered when it was made.
  void AddPaid(const VelmoraCraftResult& craft, const VelmoraCraftMemory& before);
  void RemovePaid(const VelmoraCraftResult& craft);
  const VelmoraCraftResult& Shown() const { return _shown; }  // Failed for none
  void ShowNext(bool isAutos);                                // the oldest one that nobody has seen
  int UnseenCount() const { return static_cast<int>(_unseen.size()); }
  void ForgetUnseen() { _unseen.clear(); }
  // The craft memory as it would be without the unseen spells.
  VelmoraCraftMemory MemoryWithoutUnseen(const VelmoraInventorySystem& inventory) const;

  void Save(VelmoraSpellModel& model, const VelmoraInventorySystem& inventory) const;
  void Restore(const VelmoraSpellModel& model,
               VelmoraInventorySystem& inventory);  // which has its slots already

private:
  struct Unseen {
    VelmoraCraftResult Craft;
    VelmoraElementCraftCaches BestBefore;
    bool WasPromised;
  };

  VelmoraCraftResult _conflict = VelmoraCraftResult::Failed;
  VelmoraCraftResult _manualEquip = VelmoraCraftResult::Failed;
  VelmoraCraftResult _shown = VelmoraCraftResult::Failed;
  bool _isAutos = false;  // of the one that is shown or waits for a choice
  std::vector<Unseen> _unseen;
  Item _previewed;
};

}  // namespace Quillora
