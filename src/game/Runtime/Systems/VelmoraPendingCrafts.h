#pragma once

#include <memory>
#include <vector>

#include "game/Runtime/Data/VelmoraItem.h"

namespace Quillora {

class VelmoraInventorySystem;
struct VelmoraSpellModel;

// Crafted spells that wait for the player.
//
// One waits for its place to be tapped, another for the choice between it and the spell in its slot. Of those
// two the one that he tries is really in the slot; the other is kept here.
class VelmoraPendingCrafts {
public:
  using Item = std::shared_ptr<VelmoraItem>;

  // Items are copied when they are saved: the same one has the same number.
  static bool IsSameItem(const Item& a, const Item& b);

  bool HasConflict() const { return _conflict.Success; }
  const VelmoraCraftResult& Conflict() const { return _conflict; }  // Failed for none
  void SetConflict(int slot, const Item& crafted, const Item& existing);
  void ClearConflict();
  // None if it isn't one of the two.
  Item FindConflictItem(const Item& item) const;
  Item Other(const Item& item) const;  // of the two
  // The one of the two that counts as equipped.
  Item Previewed(const VelmoraInventorySystem& inventory) const;
  void ForgetPreview() { _previewed = nullptr; }
  // Puts it into the slot.
  bool Preview(const Item& item, VelmoraInventorySystem& inventory);

  bool HasManualEquip() const { return _manualEquip.Success; }
  const VelmoraCraftResult& ManualEquip() const { return _manualEquip; }
  void SetManualEquip(int slot, const Item& crafted) { _manualEquip = {true, false, slot, crafted, nullptr}; }
  void ClearManualEquip() { _manualEquip = VelmoraCraftResult::Failed; }

  // A craft that is still being shown. It is paid, so the saved game already has it where it will go.
  void SetUnplaced(const VelmoraCraftResult& crafted) { _unplaced = crafted; }
  void ClearUnplaced() { _unplaced = VelmoraCraftResult::Failed; }

  // Crafts of a batch that wait to be shown. They are paid for too, but the saved game has their price
  // instead of them.
  void AddAhead(const VelmoraCraftResult& crafted) { _ahead.push_back(crafted.CraftedItem); }
  bool RemoveAhead(const VelmoraCraftResult& crafted) { return std::erase(_ahead, crafted.CraftedItem) > 0; }
  int AheadCount() const { return static_cast<int>(_ahead.size()); }

  void Save(VelmoraSpellModel& model, const VelmoraInventorySystem& inventory) const;
  void Restore(const VelmoraSpellModel& model,
               VelmoraInventorySystem& inventory);  // which has its slots already

private:
  VelmoraCraftResult _conflict = VelmoraCraftResult::Failed;
  VelmoraCraftResult _manualEquip = VelmoraCraftResult::Failed;
  VelmoraCraftResult _unplaced = VelmoraCraftResult::Failed;
  Item _previewed;
  std::vector<Item> _ahead;
};

}  // namespace Quillora
