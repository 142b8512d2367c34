#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Text.h"
#include "game/Runtime/Data/VelmoraDefine.h"

// Crafted spells with their extra stats.

namespace Quillora {

struct ConfigSpellRecord;
struct VelmoraItem;

// One of a spell's rolled extra stats. The value is a fraction: 0.05 is 5 %.
struct VelmoraSpellSubStat {
  SpellSubStatType Type = SpellSubStatType::MaxHPPercent;
  float Value = 0;
  DESCRIBED(VelmoraSpellSubStat)

  bool operator==(const VelmoraSpellSubStat&) const = default;
};

// Rolls the extra stats of a spell: once, as soon as the tables are there; then they are its own for good.
struct VelmoraSpellSubStatService {
  static void EnsureInitialized(VelmoraItem& item);
  // No stat comes twice.
  static std::vector<VelmoraSpellSubStat> RollSubStats(const VelmoraItem& item);
  static float RollValue(SpellSubStatType type);
  static const std::vector<SpellSubStatType>& GetPool(SpellType spellType);
};

// One crafted spell. What it is worth comes from the spell and rarity tables; without them, from its id.
struct VelmoraItem {
  int InstanceId = 0;
  std::string SpellId;
  int Level = 0;
  bool SubStatsInitialized = false;
  std::vector<VelmoraSpellSubStat> SubStats;
  DESCRIBED(VelmoraItem)

  bool operator==(const VelmoraItem&) const = default;
  const ConfigSpellRecord* GetSpellConfig() const;  // none if the table doesn't know the spell
  SpellType GetSpellType() const;
  bool GetIsAttackSpell() const;
  VelmoraRarity GetRarity() const;
  std::string_view GetElement() const;
  // To two decimals. Only defence spells give hit points, only the others attack.
  double GetHpBonus() const;
  double GetAttackBonus() const;
  // Tells the weakest slot.
  double GetScore() const;
  // Whether both come from the same craft. If one lacks its number, spells of equal id, rarity and level
  // count as the same.
  bool IsSameSpell(const VelmoraItem& other) const;
};

// Spells by slot; an empty slot holds none.
using VelmoraItems = std::vector<std::shared_ptr<VelmoraItem>>;

// The best craft of an element so far.
struct VelmoraElementCraftCache {
  std::string Element;
  VelmoraRarity Rarity = VelmoraRarity::Common;
  int Level = 1;
  DESCRIBED(VelmoraElementCraftCache)

  void Normalize();
  VelmoraElementCraftCache Clone() const { return *this; }
};

// How one craft ended.
struct VelmoraCraftResult {
  bool Success = false;
  bool RequiresChoice = false;  // the slot is taken: equip or sell?
  int SlotIndex = 0;
  std::shared_ptr<VelmoraItem> CraftedItem;
  std::shared_ptr<VelmoraItem> ExistingItem;  // in the slot, when there is a choice

  static const VelmoraCraftResult Failed;
};

// The best craft of each element so far.
class VelmoraElementCraftCaches {
public:
  // "fire " is Fire; empty for no element.
  static std::string NormalizeElementKey(std::string_view element);

  VelmoraElementCraftCache Get(std::string_view element) const;  // Common 1 if there was none
  // Keeps it if it is better than what is there.
  void Merge(std::string_view element, VelmoraRarity rarity, int level);

  std::vector<VelmoraElementCraftCache> ToList() const;  // sorted by element
  void Clear() { _caches.clear(); }

private:
  std::map<std::string, VelmoraElementCraftCache, engine::AnyCaseLess> _caches;
};

}  // namespace Quillora
