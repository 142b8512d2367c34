#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "game/Runtime/Data/VelmoraSpellSubStat.h"

namespace Quillora {

struct ConfigRarityStatRecord;
struct ConfigSpellRecord;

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
  // The same craft; where a number is missing, one that is just as good.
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

}  // namespace Quillora
