#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Callback.h"
#include "game/Runtime/Data/VelmoraItem.h"
#include "game/Runtime/PlayerData/VelmoraPlayerModels.h"

namespace Quillora {

class VelmoraProbabilitySystem;

// The draws of a craft that only need the tables.
struct VelmoraSpellRoll {
  // Any spell of this rarity, if possible of the element; without tables "Fire_4a" and the like.
  static std::string ResolveSpellIdByRarity(VelmoraRarity rarity, std::string_view preferredElement = {});
  static int GetRarityMaxLevel(VelmoraRarity rarity);
  static int RollCraftLevelFromRange(VelmoraRarity rarity, int minLevel, int maxLevel);  // both included
};

// What the crafts so far mean for the next one.
struct VelmoraCraftMemory {
  VelmoraElementCraftCaches Best;                // levels follow from it
  std::vector<VelmoraGuaranteedCraft> Promised;  // what the next crafts will give, in this order
  int Count = 0;

  void SaveTo(VelmoraSpellModel& saved) const;
};

// The spell book, with a slot for each element, and the crafting of spells.
//
// A craft only makes the spell. ApplyCraftResult puts it into its slot if that is empty; else the player
// chooses between the two, and one of the ResolveCraftConflict functions follows.
class VelmoraInventorySystem {
public:
  using Item = std::shared_ptr<VelmoraItem>;
  static constexpr int SLOT_COUNT = VelmoraSpellModel::SLOT_COUNT;

  engine::Event<> OnChanged;  // the slots, the equipped one, or the crafts that are promised

  // Slots. Any other index, and an empty slot, hold none.
  Item GetSlot(int index) const;
  const VelmoraItems& GetAllSlots() const { return _slots; }
  int EquippedSlotIndex() const { return _equippedSlotIndex; }  // -1 for none
  Item GetEquipped() const { return GetSlot(_equippedSlotIndex); }
  Item GetLowest() const;  // by rarity and level; none without spells
  void Equip(int index);   // an empty slot can't be
  int GetSellGold(const Item& item) const;

  // Crafting. The slots decide whether there is a choice to make; a batch passes its own, which it fills as
  // it goes on. The craft counts from here on, whatever becomes of its spell.
  VelmoraCraftResult TryCraftPreview(const VelmoraProbabilitySystem& probabilitySystem,
                                     const VelmoraItems* slotState = nullptr);
  bool ApplyCraftResult(const VelmoraCraftResult& result);
  bool ResolveCraftConflictEquip(int slotIndex, const Item& crafted);
  bool ResolveCraftConflictSell(int slotIndex, const Item& crafted);  // the caller pays for it
  int TotalCraftCount() const { return _memory.Count; }
  const VelmoraCraftMemory& Memory() const { return _memory; }
  // Goes back to an earlier memory, as if the later crafts had never been made.
  void Remember(VelmoraCraftMemory memory) { _memory = std::move(memory); }
  // An example of a spell of that rarity, as the next craft could make it for this slot.
  Item Imagine(int slot, VelmoraRarity rarity) const;

  // The next craft gives this spell; several come one after the other. A blank id takes all promises back.
  void SetGuaranteedCraft(std::string_view spellId, int level);
  // Normal crafts give these spells in turn.
  void ConfigureScriptedCraftOrder(const std::vector<std::string>& spellIds, bool loop, bool resetCursor);

  // Read from the saved model, or written to it, always as copies.
  void LoadState(const VelmoraSpellModel& saved, bool notifyChange);
  void SaveState(VelmoraSpellModel& saved) const;
  VelmoraItems CreateSlotSnapshot() const;
  static Item CloneItem(const Item& source);  // null for null

  // For scenes that begin with given spells.
  void ApplyPresetSlots(const VelmoraItems& slots, int equippedSlotIndex, bool notifyChange);
  Item CreateVelmoraForSetup(std::string_view spellId, int level);         // none for a blank id
  static int ResolveSlotIndexBySpellIdForSetup(std::string_view spellId);  // -1 for no element
  Item EnsureStarterVelmora();                                             // what is equipped, or a first one
  Item CreateEnemyVelmora(int stage, int wave);                            // as strong as the stage

private:
  Item CreateVelmora(std::string_view spellId, int level);
  Item RollCraft(const VelmoraProbabilitySystem& probabilitySystem);
  int RollCraftLevel(const std::string& spellId) const;
  std::string TryTakeNextScriptedSpellId();  // empty for none
  void CopySlots(const VelmoraItems& slots);

  VelmoraItems _slots = VelmoraItems(SLOT_COUNT);
  int _equippedSlotIndex = -1;
  VelmoraCraftMemory _memory;
  int _nextId = 1;
  std::vector<std::string> _scriptedCraftSpellIds;
  std::size_t _scriptedCraftNextIndex = 0;
  bool _scriptedCraftLoop = false;
};

}  // namespace Quillora
