/*
 * Puts a prepared start into the inventory and the battle if _isCPI is set, and changes nothing
 * otherwise. The spells come first, then the starting chapter and stage, then, if asked for, a
 * scripted order of crafts.
 */
#include "game/Runtime/Systems/VelmoraCpiSetup.h"

#include <algorithm>

#include "game/Runtime/Battle/VelmoraBattleManager.h"
#include "game/Runtime/Systems/VelmoraInventorySystem.h"

namespace Quillora {

DESCRIBE(CpiSpellSetup) {
  FIELDS(SlotIndex, SpellId, Level);
}
DESCRIBE(VelmoraCpiSetup) {
  FIELDS(_isCPI, _cpiStartChapter, _cpiStartStage, _cpiOverrideInitialSpells, _cpiEquippedSlotIndex,
         _cpiInitialSpells, _cpiUseScriptedCraftOrder, _cpiLoopScriptedCraftOrder, _cpiScriptedCraftSpellIds);
}

void VelmoraCpiSetup::Apply(VelmoraInventorySystem& inventory, VelmoraBattleManager* battle) const {
  if (!_isCPI) return;
  if (_cpiOverrideInitialSpells) {
    ApplyCpiInitialSpells(inventory);
  } else {
    inventory.EnsureStarterVelmora();
  }
  // Without a battle, the spells and the craft order are still set.
  if (battle) battle->SetStartChapterStage(_cpiStartChapter, _cpiStartStage);
  if (_cpiUseScriptedCraftOrder) {
    inventory.ConfigureScriptedCraftOrder(_cpiScriptedCraftSpellIds, _cpiLoopScriptedCraftOrder, true);
  }
}

void VelmoraCpiSetup::ApplyCpiInitialSpells(VelmoraInventorySystem& inventory) const {
  constexpr int Last = VelmoraInventorySystem::SLOT_COUNT - 1;
  VelmoraItems slots(VelmoraInventorySystem::SLOT_COUNT);
  for (const CpiSpellSetup& setup : _cpiInitialSpells) {
    auto spell = inventory.CreateVelmoraForSetup(setup.SpellId, setup.Level);
    if (!spell) continue;
    // An index past the end goes to the last slot, and a negative one is looked up by the spell's
    // id. With 10 slots, 12 would give 9.
    int slot = setup.SlotIndex >= 0
                   ? std::min(setup.SlotIndex, Last)
                   : VelmoraInventorySystem::ResolveSlotIndexBySpellIdForSetup(setup.SpellId);
    // If two entries name the same slot, the later one wins; slots that no entry fills stay empty.
    if (slot >= 0) slots[static_cast<size_t>(slot)] = spell;
  }
  inventory.ApplyPresetSlots(slots, _cpiEquippedSlotIndex, true);
}

}  // namespace Quillora
