#include "game/Runtime/Systems/VelmoraInventorySystem.h"

#include <algorithm>
#include <limits>

#include "game/Runtime/Config/SpellTables.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"
#include "game/Runtime/Data/VelmoraDefine.h"
#include "game/Runtime/Systems/VelmoraProbabilitySystem.h"

namespace Quillora {

using Item = VelmoraInventorySystem::Item;

namespace {

Item At(const VelmoraItems& slots, int index) {
  bool isThere = index >= 0 && index < static_cast<int>(slots.size());
  return isThere ? slots[static_cast<std::size_t>(index)] : nullptr;
}

// The first empty slot, if there is one.
int FindWeakestSlot(const VelmoraItems& slots) {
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

const ConfigFirstCraftSpellRecord* FindFirstCraft(int craftIndex) {
  const auto& firstCrafts = VelmoraConfigManager::FirstCraftSpell;
  return firstCrafts ? firstCrafts->Get(craftIndex) : nullptr;
}

}  // namespace

// --------------------------------------------------------------------------------------------------- slots

Item VelmoraInventorySystem::GetSlot(int index) const {
  return At(_slots, index);
}

void VelmoraInventorySystem::Equip(int index) {
  if (!GetSlot(index)) return;
  _equippedSlotIndex = index;
  OnChanged();
}

int VelmoraInventorySystem::GetSellGold(const Item& item) const {
  const ConfigSpellRecord* config = item ? item->GetSpellConfig() : nullptr;
  return config ? std::max(0, config->SellGold) : 0;
}

bool VelmoraInventorySystem::HasOutgrown(VelmoraRarity rarity) const {
  return std::ranges::all_of(_slots, [&](const Item& spell) { return spell && spell->GetRarity() > rarity; });
}

// ------------------------------------------------------------------------------------------------ crafting

VelmoraCraftResult VelmoraInventorySystem::TryCraftPreview(const VelmoraProbabilitySystem& probabilitySystem,
                                                           const VelmoraItems* slotState) {
  const VelmoraItems& slots = slotState ? *slotState : _slots;
  Item crafted = RollCraft(probabilitySystem);
  _elementCraftCaches.Merge(ElementOfSpellId(crafted->SpellId), crafted->GetRarity(), crafted->Level);
  ++_totalCraftCount;

  int slot = ResolveSlotIndexBySpellIdForSetup(crafted->SpellId);
  if (slot < 0) return {true, false, FindWeakestSlot(slots), crafted, nullptr};
  Item existing = At(slots, slot);
  return {true, existing != nullptr, slot, crafted, existing};
}

Item VelmoraInventorySystem::RollCraft(const VelmoraProbabilitySystem& probabilitySystem) {
  if (!_guaranteedCrafts.empty()) {
    VelmoraGuaranteedCraft promised = _guaranteedCrafts.front();
    _guaranteedCrafts.erase(_guaranteedCrafts.begin());
    return CreateVelmora(promised.SpellId, promised.Level);
  }
  if (const ConfigFirstCraftSpellRecord* first = FindFirstCraft(_totalCraftCount + 1)) {
    VelmoraRarity rarity = first->GetNormalizedRarity();
    std::string spellId = VelmoraSpellRoll::ResolveSpellIdByRarity(rarity, first->GetPreferredElement());
    return CreateVelmora(spellId,
                         VelmoraSpellRoll::RollCraftLevelFromRange(rarity, first->MinLevel, first->MaxLevel));
  }
  // Drawn even if a script then names another spell, so that chance goes the same way with and without one.
  std::string spellId = VelmoraSpellRoll::ResolveSpellIdByRarity(probabilitySystem.RollRarity());
  if (std::string scripted = TryTakeNextScriptedSpellId(); !scripted.empty()) spellId = scripted;
  return CreateVelmora(spellId, RollCraftLevel(spellId));
}

int VelmoraInventorySystem::RollCraftLevel(const std::string& spellId) const {
  using Define = VelmoraDefine;
  VelmoraRarity rarity = VelmoraItem{.SpellId = spellId}.GetRarity();
  VelmoraElementCraftCache best = _elementCraftCaches.Get(ElementOfSpellId(spellId));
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

std::string VelmoraInventorySystem::TryTakeNextScriptedSpellId() {
  if (_scriptedCraftNextIndex >= _scriptedCraftSpellIds.size() && _scriptedCraftLoop)
    _scriptedCraftNextIndex = 0;
  if (_scriptedCraftNextIndex >= _scriptedCraftSpellIds.size()) return {};
  return _scriptedCraftSpellIds[_scriptedCraftNextIndex++];
}

Item VelmoraInventorySystem::CreateVelmora(std::string_view spellId, int level) {
  auto item = std::make_shared<VelmoraItem>();
  item->InstanceId = _nextId++;
  item->SpellId = spellId;
  item->Level = std::clamp(level, 1, VelmoraSpellRoll::GetRarityMaxLevel(item->GetRarity()));
  VelmoraSpellSubStatService::EnsureInitialized(*item);
  return item;
}

bool VelmoraInventorySystem::ApplyCraftResult(const VelmoraCraftResult& result) {
  if (!result.Success || !result.CraftedItem) return false;
  if (result.RequiresChoice) return true;
  if (result.SlotIndex < 0 || result.SlotIndex >= SLOT_COUNT || GetSlot(result.SlotIndex)) return false;
  _slots[static_cast<std::size_t>(result.SlotIndex)] = result.CraftedItem;
  if (_equippedSlotIndex < 0) _equippedSlotIndex = result.SlotIndex;
  OnChanged();
  return true;
}

bool VelmoraInventorySystem::ResolveCraftConflictEquip(int slotIndex, const Item& crafted) {
  if (slotIndex < 0 || slotIndex >= SLOT_COUNT || !crafted) return false;
  _slots[static_cast<std::size_t>(slotIndex)] = crafted;
  _equippedSlotIndex = slotIndex;
  OnChanged();
  return true;
}

bool VelmoraInventorySystem::ResolveCraftConflictSell(int slotIndex, const Item& crafted) {
  if (!crafted || !GetSlot(slotIndex)) return false;
  OnChanged();
  return true;
}

void VelmoraInventorySystem::SetGuaranteedCraft(std::string_view spellId, int level) {
  if (engine::IsBlank(spellId)) {
    _guaranteedCrafts.clear();
  } else {
    _guaranteedCrafts.push_back({std::string(engine::Trim(spellId)), std::max(1, level)});
  }
  OnChanged();
}

void VelmoraInventorySystem::ConfigureScriptedCraftOrder(const std::vector<std::string>& spellIds, bool loop,
                                                         bool resetCursor) {
  _scriptedCraftSpellIds.clear();
  for (const std::string& spellId : spellIds) {
    if (!engine::IsBlank(spellId)) _scriptedCraftSpellIds.emplace_back(engine::Trim(spellId));
  }
  _scriptedCraftLoop = loop;
  if (resetCursor) _scriptedCraftNextIndex = 0;
}

// ------------------------------------------------------------------------------------------- saved state

Item VelmoraInventorySystem::CloneItem(const Item& source) {
  if (!source) return nullptr;
  auto clone = std::make_shared<VelmoraItem>(*source);
  VelmoraSpellSubStatService::EnsureInitialized(*clone);
  return clone;
}

VelmoraItems VelmoraInventorySystem::CreateSlotSnapshot() const {
  VelmoraItems copies;
  for (const Item& item : _slots) copies.push_back(CloneItem(item));
  return copies;
}

void VelmoraInventorySystem::CopySlots(const VelmoraItems& slots) {
  for (int index = 0; index < SLOT_COUNT; ++index) {
    Item item = CloneItem(At(slots, index));
    if (item) _nextId = std::max(_nextId, item->InstanceId + 1);
    _slots[static_cast<std::size_t>(index)] = item;
  }
}

void VelmoraInventorySystem::LoadState(const VelmoraSpellModel& saved, bool notifyChange) {
  _nextId = std::max(1, saved.NextId);
  CopySlots(saved.Slots);
  _equippedSlotIndex = GetSlot(saved.EquippedSlotIndex) ? saved.EquippedSlotIndex : -1;
  _totalCraftCount = std::max(0, saved.TotalCraftCount);
  _guaranteedCrafts = saved.GuaranteedCrafts;
  _elementCraftCaches.Clear();
  for (VelmoraElementCraftCache cache : saved.ElementCraftCaches) {
    cache.Normalize();
    int level = std::min(cache.Level, VelmoraSpellRoll::GetRarityMaxLevel(cache.Rarity));
    _elementCraftCaches.Merge(cache.Element, cache.Rarity, level);
  }
  if (notifyChange) OnChanged();
}

void VelmoraInventorySystem::SaveState(VelmoraSpellModel& saved) const {
  saved.Slots = CreateSlotSnapshot();
  saved.ElementCraftCaches = _elementCraftCaches.ToList();
  saved.EquippedSlotIndex = _equippedSlotIndex;
  saved.NextId = _nextId;
  saved.TotalCraftCount = _totalCraftCount;
  saved.GuaranteedCrafts = _guaranteedCrafts;
}

// ------------------------------------------------------------------------------------------ given spells

void VelmoraInventorySystem::ApplyPresetSlots(const VelmoraItems& slots, int equippedSlotIndex,
                                              bool notifyChange) {
  CopySlots(slots);
  auto filled = std::find_if(_slots.begin(), _slots.end(), [](const Item& item) { return item != nullptr; });
  int firstFilled = filled == _slots.end() ? -1 : static_cast<int>(filled - _slots.begin());
  _equippedSlotIndex = GetSlot(equippedSlotIndex) ? equippedSlotIndex : firstFilled;
  if (notifyChange) OnChanged();
}

Item VelmoraInventorySystem::CreateVelmoraForSetup(std::string_view spellId, int level) {
  return engine::IsBlank(spellId) ? nullptr : CreateVelmora(engine::Trim(spellId), level);
}

int VelmoraInventorySystem::ResolveSlotIndexBySpellIdForSetup(std::string_view spellId) {
  std::optional<Spell> element = engine::ParseEnum<Spell>(ElementOfSpellId(spellId), true);
  return element ? static_cast<int>(*element) - 1 : -1;
}

Item VelmoraInventorySystem::EnsureStarterVelmora() {
  if (Item equipped = GetEquipped()) return equipped;
  Item starter = CreateVelmora(VelmoraSpellRoll::ResolveSpellIdByRarity(VelmoraRarity::Common, "Fire"), 1);
  ResolveCraftConflictEquip(std::max(0, ResolveSlotIndexBySpellIdForSetup(starter->SpellId)), starter);
  return starter;
}

Item VelmoraInventorySystem::CreateEnemyVelmora(int stage, int wave) {
  auto rarity = static_cast<VelmoraRarity>(std::clamp((stage - 1) / 2, 0, 9) + 1);
  int64_t level = int64_t{3} * stage + int64_t{2} * wave + 1;
  return CreateVelmora(VelmoraSpellRoll::ResolveSpellIdByRarity(rarity),
                       static_cast<int>(std::clamp<int64_t>(level, 1, VelmoraDefine::SpellLevelMax)));
}

}  // namespace Quillora
