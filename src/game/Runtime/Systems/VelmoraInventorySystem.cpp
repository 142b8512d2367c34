/*
 * Draws spells from the config tables, gives them levels and keeps one per element in the slots. A
 * craft runs from TryCraftPreview through RollCraft to CreateVelmora, and its result then goes to
 * ApplyCraftResult or to one of the conflict functions, which change the slots. The craft memory
 * links one craft to the next: it holds the count, the promised spells and the best spell of each
 * element, from which new levels follow. Loading and saving copy items, so the saved model and the
 * running game don't share them.
 */
#include "game/Runtime/Systems/VelmoraInventorySystem.h"

#include <fmt/format.h>

#include <algorithm>
#include <limits>

#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "game/Runtime/Config/SpellTables.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"
#include "game/Runtime/Data/VelmoraDefine.h"
#include "game/Runtime/Systems/VelmoraProbabilitySystem.h"

namespace Quillora {

using Item = VelmoraInventorySystem::Item;

namespace {

// Null for an index outside the list too, so -1 can be passed as it is, and a list shorter than
// SLOT_COUNT reads as having empty slots at its end.
Item At(const VelmoraItems& slots, int index) {
  bool isThere = index >= 0 && index < static_cast<int>(slots.size());
  return isThere ? slots[static_cast<std::size_t>(index)] : nullptr;
}

// The first empty slot, if there is one.
int FindWeakestSlot(const VelmoraItems& slots) {
  // An empty slot scores below any spell. As only a strictly lower score replaces the choice, the
  // first of several equal slots wins.
  auto score = [&](int index) {
    Item item = At(slots, index);
    return item ? item->GetScore() : std::numeric_limits<double>::lowest();
  };
  int weakest = 0;
  for (int index = 1; index < VelmoraInventorySystem::SLOT_COUNT; ++index) {
    if (score(index) < score(weakest)) weakest = index;
  }
  return weakest;
}

// Counted from 1: the very first craft asks for 1. Null without the table or without an entry.
const ConfigFirstCraftSpellRecord* FindFirstCraft(int craftIndex) {
  const auto& firstCrafts = VelmoraConfigManager::FirstCraftSpell;
  return firstCrafts ? firstCrafts->Get(craftIndex) : nullptr;
}

// None if the rarity has no spell of that element; a blank one means any.
const ConfigSpellRecord* TryPickRandomSpell(VelmoraRarity rarity, std::string_view element) {
  // Needs the spell table; ResolveSpellIdByRarity checks for it before calling.
  const ConfigSpellRecord* picked = nullptr;
  int candidates = 0;
  for (const ConfigSpellRecord& record : VelmoraConfigManager::Spell->GetByRarity(rarity)) {
    if (engine::IsBlank(record.SpellId)) continue;
    if (!engine::IsBlank(element) && !engine::SameIgnoringCase(record.Element(), element)) continue;
    // An even choice in one pass, without a list of candidates: the nth one replaces the choice
    // with a chance of 1/n. Of three, the last is taken with 1/3, and the second with 1/2 and then
    // kept with 2/3, which is 1/3 again.
    if (engine::Random::Range(0, ++candidates) == 0) picked = &record;
  }
  return picked;
}

}  // namespace

// Slots ----------------------------------------------------------------------------------------------------

Item VelmoraInventorySystem::GetSlot(int index) const {
  return At(_slots, index);
}

Item VelmoraInventorySystem::GetLowest() const {
  Item lowest;
  for (const Item& spell : _slots) {
    if (!spell) continue;
    // Rarity decides before level: rarity 2 at level 90 is lower than rarity 3 at level 1. On a
    // tie the earlier slot stays.
    const auto rank = std::pair(spell->GetRarity(), spell->Level);
    if (!lowest || rank < std::pair(lowest->GetRarity(), lowest->Level)) lowest = spell;
  }
  return lowest;
}

void VelmoraInventorySystem::Equip(int index) {
  if (!GetSlot(index)) return;
  _equippedSlotIndex = index;
  OnChanged();
}

int VelmoraInventorySystem::GetSellGold(const Item& item) const {
  const ConfigSpellRecord* config = item ? item->GetSpellConfig() : nullptr;
  // No item, an id without a config record and a negative price all give 0.
  return config ? std::max(0, config->SellGold) : 0;
}

// Crafting -------------------------------------------------------------------------------------------------

VelmoraCraftResult VelmoraInventorySystem::TryCraftPreview(const VelmoraProbabilitySystem& probabilitySystem,
                                                           const VelmoraItems* slotState) {
  // The slots are only read here. A batch passes its own copy, so that a second spell for a slot
  // it has just filled is seen as a conflict.
  const VelmoraItems& slots = slotState ? *slotState : _slots;
  Item crafted = RollCraft(probabilitySystem);
  // Only after the roll, which compares with the best spell before this craft and looks up the
  // first crafts by the old count plus one. Merged with the level the item really got, after its
  // cap.
  _memory.Best.Merge(ElementOfSpellId(crafted->SpellId), crafted->GetRarity(), crafted->Level);
  ++_memory.Count;

  int slot = ResolveSlotIndexBySpellIdForSetup(crafted->SpellId);
  // No slot belongs to this element, so there is no spell to choose against.
  if (slot < 0) return {true, false, FindWeakestSlot(slots), crafted, nullptr};
  Item existing = At(slots, slot);
  return {true, existing != nullptr, slot, crafted, existing};
}

Item VelmoraInventorySystem::RollCraft(const VelmoraProbabilitySystem& probabilitySystem) {
  // Promises come before everything else. They still count as crafts: one given as the third craft
  // uses up the entry for craft 3 in the first-craft table.
  if (!_memory.Promised.empty()) {
    // Copied, since erasing the front would leave a reference to something else.
    VelmoraGuaranteedCraft promised = _memory.Promised.front();
    _memory.Promised.erase(_memory.Promised.begin());
    return CreateVelmora(promised.SpellId, promised.Level);
  }
  if (const ConfigFirstCraftSpellRecord* first = FindFirstCraft(_memory.Count + 1)) {
    VelmoraRarity rarity = first->GetNormalizedRarity();
    std::string spellId = VelmoraSpellRoll::ResolveSpellIdByRarity(rarity, first->GetPreferredElement());
    return CreateVelmora(spellId,
                         VelmoraSpellRoll::RollCraftLevelFromRange(rarity, first->MinLevel, first->MaxLevel));
  }
  // Drawn even if a script then names another spell, so that chance goes the same way with and without one.
  std::string spellId = VelmoraSpellRoll::ResolveSpellIdByRarity(probabilitySystem.RollRarity());
  // The script moves on only here, so promised and first crafts don't use up its entries.
  if (std::string scripted = TryTakeNextScriptedSpellId(); !scripted.empty()) spellId = scripted;
  // Rolled for the final id, because a scripted spell may differ from the drawn one in rarity and
  // element.
  return CreateVelmora(spellId, RollCraftLevel(spellId));
}

int VelmoraInventorySystem::RollCraftLevel(const std::string& spellId) const {
  using Define = VelmoraDefine;
  // A temporary item, made only to read the rarity that belongs to the id.
  const VelmoraRarity rarity = VelmoraItem{.SpellId = spellId}.GetRarity();
  const VelmoraElementCraftCache best = _memory.Best.Get(ElementOfSpellId(spellId));
  // The range for a spell rarer than the best of its element, unless a case below replaces it.
  // With a best of rarity 3 at level 20, a rarity 4 spell uses this range, a rarity 2 spell the
  // lower one, and another of rarity 3 gets 20 plus the offsets.
  int least = Define::CraftLevelHigherRarityMin, most = Define::CraftLevelHigherRarityMax;
  if (rarity < best.Rarity) {
    least = Define::CraftLevelLowerRarityMin;
    most = Define::CraftLevelLowerRarityMax;
  } else if (rarity == best.Rarity) {
    least = best.Level + Define::CraftLevelEqualRarityMinOffset;
    most = best.Level + Define::CraftLevelEqualRarityMaxOffset;
  }
  return VelmoraSpellRoll::RollCraftLevelFromRange(rarity, least, most);
}

Item VelmoraInventorySystem::Imagine(int slot, VelmoraRarity rarity) const {
  // Slot 0 belongs to the enum value 1; ResolveSlotIndexBySpellIdForSetup goes the other way.
  const std::string element = engine::EnumName(static_cast<Spell>(slot + 1));
  // Built without CreateVelmora, so that it takes no instance id. The craft count and the memory
  // stay as they are too, but random numbers are drawn.
  auto item = std::make_shared<VelmoraItem>();
  item->SpellId = VelmoraSpellRoll::ResolveSpellIdByRarity(rarity, element);
  item->Level = RollCraftLevel(item->SpellId);
  VelmoraSpellSubStatService::EnsureInitialized(*item);
  return item;
}

std::string VelmoraInventorySystem::TryTakeNextScriptedSpellId() {
  // Goes back to the start only when the next spell is asked for. Two ids give first, second,
  // first with the loop, and first, second, nothing without it.
  if (_scriptedCraftNextIndex >= _scriptedCraftSpellIds.size() && _scriptedCraftLoop)
    _scriptedCraftNextIndex = 0;
  // Also true for an empty list with the loop on, where the cursor is back at 0 but there is
  // nothing to take.
  if (_scriptedCraftNextIndex >= _scriptedCraftSpellIds.size()) return {};
  return _scriptedCraftSpellIds[_scriptedCraftNextIndex++];
}

Item VelmoraInventorySystem::CreateVelmora(std::string_view spellId, int level) {
  auto item = std::make_shared<VelmoraItem>();
  item->InstanceId = _nextId++;
  item->SpellId = spellId;
  // The id has to be set before this, because the rarity, and with it the highest level, is read
  // from it.
  item->Level = std::clamp(level, 1, VelmoraSpellRoll::GetRarityMaxLevel(item->GetRarity()));
  VelmoraSpellSubStatService::EnsureInitialized(*item);
  return item;
}

bool VelmoraInventorySystem::ApplyCraftResult(const VelmoraCraftResult& result) {
  if (!result.Success || !result.CraftedItem) return false;
  // True only says that the result is valid: nothing is placed until the player has chosen and a
  // conflict function is called.
  if (result.RequiresChoice) return true;
  // Checked against the real slots, as the preview may have been made with those of a batch. A
  // filled slot is never overwritten here.
  if (result.SlotIndex < 0 || result.SlotIndex >= SLOT_COUNT || GetSlot(result.SlotIndex)) return false;
  _slots[static_cast<std::size_t>(result.SlotIndex)] = result.CraftedItem;
  // With nothing equipped, the first spell to be placed becomes the equipped one.
  if (_equippedSlotIndex < 0) _equippedSlotIndex = result.SlotIndex;
  OnChanged();
  return true;
}

bool VelmoraInventorySystem::ResolveCraftConflictEquip(int slotIndex, const Item& crafted) {
  if (slotIndex < 0 || slotIndex >= SLOT_COUNT || !crafted) return false;
  // Replaces whatever was there and equips the new spell, even if another slot was equipped
  // before.
  _slots[static_cast<std::size_t>(slotIndex)] = crafted;
  _equippedSlotIndex = slotIndex;
  OnChanged();
  return true;
}

// The slots stay as they are, because the crafted spell was never in them. This checks that there
// is a spell to keep and tells the listeners.
bool VelmoraInventorySystem::ResolveCraftConflictSell(int slotIndex, const Item& crafted) {
  if (!crafted || !GetSlot(slotIndex)) return false;
  OnChanged();
  return true;
}

void VelmoraInventorySystem::SetGuaranteedCraft(std::string_view spellId, int level) {
  if (engine::IsBlank(spellId)) {
    _memory.Promised.clear();
  } else {
    // Added at the end of the queue. The level only gets its lower limit here; CreateVelmora
    // applies the upper one of the rarity.
    _memory.Promised.push_back({std::string(engine::Trim(spellId)), std::max(1, level)});
  }
  OnChanged();
}

void VelmoraInventorySystem::ConfigureScriptedCraftOrder(const std::vector<std::string>& spellIds, bool loop,
                                                         bool resetCursor) {
  // Blank ids are dropped, as an empty one would mean the end of the script to RollCraft. The
  // script isn't part of what SaveState writes.
  _scriptedCraftSpellIds.clear();
  for (const std::string& spellId : spellIds) {
    if (!engine::IsBlank(spellId)) _scriptedCraftSpellIds.emplace_back(engine::Trim(spellId));
  }
  _scriptedCraftLoop = loop;
  // A cursor that is kept may lie past the end of a shorter list; then a looping script starts
  // again and any other gives nothing.
  if (resetCursor) _scriptedCraftNextIndex = 0;
}

// Saved state ----------------------------------------------------------------------------------------------

Item VelmoraInventorySystem::CloneItem(const Item& source) {
  if (!source) return nullptr;
  // The copy keeps the instance id, unlike an item from CreateVelmora: it stands for the same
  // spell.
  auto clone = std::make_shared<VelmoraItem>(*source);
  VelmoraSpellSubStatService::EnsureInitialized(*clone);
  return clone;
}

VelmoraItems VelmoraInventorySystem::CreateSlotSnapshot() const {
  VelmoraItems copies;
  // Empty slots are copied as null, so each spell keeps its index.
  for (const Item& item : _slots) copies.push_back(CloneItem(item));
  return copies;
}

void VelmoraInventorySystem::CopySlots(const VelmoraItems& slots) {
  for (int index = 0; index < SLOT_COUNT; ++index) {
    Item item = CloneItem(At(slots, index));
    // New ids must lie above all loaded ones: if the next id is 5 and an item has 9, it becomes
    // 10. It is never lowered here.
    if (item) _nextId = std::max(_nextId, item->InstanceId + 1);
    _slots[static_cast<std::size_t>(index)] = item;
  }
}

void VelmoraInventorySystem::LoadState(const VelmoraSpellModel& saved, bool notifyChange) {
  // Before CopySlots, which may raise it further.
  _nextId = std::max(1, saved.NextId);
  CopySlots(saved.Slots);
  // Asks the slots just copied; an index that points to an empty one is dropped.
  _equippedSlotIndex = GetSlot(saved.EquippedSlotIndex) ? saved.EquippedSlotIndex : -1;
  _memory.Count = std::max(0, saved.TotalCraftCount);
  _memory.Promised = saved.GuaranteedCrafts;
  _memory.Best.Clear();
  // Each cache is taken by value, so Normalize doesn't alter the saved model.
  for (VelmoraElementCraftCache cache : saved.ElementCraftCaches) {
    cache.Normalize();
    // Kept within the present limit of the rarity, because crafts of equal rarity count on from
    // this level: 120 saved with a limit of 100 becomes 100.
    int level = std::min(cache.Level, VelmoraSpellRoll::GetRarityMaxLevel(cache.Rarity));
    _memory.Best.Merge(cache.Element, cache.Rarity, level);
  }
  if (notifyChange) OnChanged();
}

void VelmoraInventorySystem::SaveState(VelmoraSpellModel& saved) const {
  saved.Slots = CreateSlotSnapshot();
  saved.EquippedSlotIndex = _equippedSlotIndex;
  saved.NextId = _nextId;
  _memory.SaveTo(saved);
}

void VelmoraCraftMemory::SaveTo(VelmoraSpellModel& saved) const {
  // Only these three fields are written; slots, ids and the equipped index in the model stay
  // untouched.
  saved.ElementCraftCaches = Best.ToList();
  saved.GuaranteedCrafts = Promised;
  saved.TotalCraftCount = Count;
}

// Given spells ---------------------------------------------------------------------------------------------

void VelmoraInventorySystem::ApplyPresetSlots(const VelmoraItems& slots, int equippedSlotIndex,
                                              bool notifyChange) {
  // Slots that the preset leaves out become empty. The craft memory isn't changed.
  CopySlots(slots);
  auto filled = std::find_if(_slots.begin(), _slots.end(), [](const Item& item) { return item != nullptr; });
  int firstFilled = filled == _slots.end() ? -1 : static_cast<int>(filled - _slots.begin());
  // Falls back to the first filled slot, where LoadState would leave nothing equipped: with spells
  // in slots 2 and 4 and an index of -1, slot 2 is equipped.
  _equippedSlotIndex = GetSlot(equippedSlotIndex) ? equippedSlotIndex : firstFilled;
  if (notifyChange) OnChanged();
}

Item VelmoraInventorySystem::CreateVelmoraForSetup(std::string_view spellId, int level) {
  return engine::IsBlank(spellId) ? nullptr : CreateVelmora(engine::Trim(spellId), level);
}

int VelmoraInventorySystem::ResolveSlotIndexBySpellIdForSetup(std::string_view spellId) {
  std::optional<Spell> element = engine::ParseEnum<Spell>(ElementOfSpellId(spellId), true);
  // The enum value 0 gives -1 as well, just as an unknown element does.
  return element ? static_cast<int>(*element) - 1 : -1;
}

Item VelmoraInventorySystem::EnsureStarterVelmora() {
  if (Item equipped = GetEquipped()) return equipped;
  Item starter = CreateVelmora(VelmoraSpellRoll::ResolveSpellIdByRarity(VelmoraRarity::Common, "Fire"), 1);
  // Places, equips and notifies in one call; slot 0 serves if the id has no element. It doesn't
  // count as a craft.
  ResolveCraftConflictEquip(std::max(0, ResolveSlotIndexBySpellIdForSetup(starter->SpellId)), starter);
  return starter;
}

Item VelmoraInventorySystem::CreateEnemyVelmora(int stage, int wave) {
  // One rarity for two stages, from 1 up to 10 at stage 19. Stage 5 gives 4 / 2 + 1 = 3.
  auto rarity = static_cast<VelmoraRarity>(std::clamp((stage - 1) / 2, 0, 9) + 1);
  // Stage 5, wave 3 gives 15 + 6 + 1 = 22. Computed in 64 bits so that huge stages can't overflow
  // before the clamp; CreateVelmora then also applies the limit of the rarity.
  int64_t level = int64_t{3} * stage + int64_t{2} * wave + 1;
  return CreateVelmora(VelmoraSpellRoll::ResolveSpellIdByRarity(rarity),
                       static_cast<int>(std::clamp<int64_t>(level, 1, VelmoraDefine::SpellLevelMax)));
}

// Draws ----------------------------------------------------------------------------------------------------

std::string VelmoraSpellRoll::ResolveSpellIdByRarity(VelmoraRarity rarity,
                                                     std::string_view preferredElement) {
  const ConfigSpellRecord* picked = nullptr;
  if (VelmoraConfigManager::Spell) {
    picked = TryPickRandomSpell(rarity, preferredElement);
    // The rarity matters more than the element: if it has no spell of the wanted one, any element
    // will do.
    if (!picked) picked = TryPickRandomSpell(rarity, {});
  }
  if (picked) return picked->SpellId;
  std::string_view element = engine::IsBlank(preferredElement) ? "Fire" : preferredElement;
  // Reached without the table or if the rarity has no usable spell. Callers thus always get an id
  // that isn't blank.
  return fmt::format("{}_{}a", element, static_cast<int>(rarity));
}

int VelmoraSpellRoll::GetRarityMaxLevel(VelmoraRarity rarity) {
  const auto& stats = VelmoraConfigManager::RarityStat;
  const ConfigRarityStatRecord* stat = stats ? stats->Get(rarity) : nullptr;
  // A rarity without a record is limited only by the general maximum.
  return stat ? std::clamp(stat->MaxLevel, VelmoraDefine::SpellLevelMin, VelmoraDefine::SpellLevelMax)
              : VelmoraDefine::SpellLevelMax;
}

int VelmoraSpellRoll::RollCraftLevelFromRange(VelmoraRarity rarity, int minLevel, int maxLevel) {
  // The lower end is fixed first and then bounds the upper one, so a reversed range still works:
  // 10 to 5 gives 10. With a cap of 50, 60 to 70 gives 50.
  const int cap = GetRarityMaxLevel(rarity), least = std::clamp(minLevel, 1, cap);
  // One more, because Range leaves out its upper end.
  return engine::Random::Range(least, std::clamp(maxLevel, least, cap) + 1);
}

}  // namespace Quillora
