/*
 * Holds a troop's base values for each star. A single row is found through the index of
 * IdStarTable, while the lists by class or rarity go through all rows.
 */
#pragma once

#include <vector>

#include "hexgame/Config/IdStarTable.h"
#include "hexgame/Config/TroopIds.h"

namespace Tarnholm {

// A troop's own strength at one star.
struct ConfigTroopRecord {
  TroopId Id = TroopId::None;
  UnitClass Class = UnitClass::None;
  TroopRarity Rarity = TroopRarity::None;
  int Star = 0;
  double HP = 0;
  double Attack = 0;
  float Speed = 0;
  float CritRate = 0;
  float CritDamage = 0;
  DESCRIBED(ConfigTroopRecord)
};

class ConfigTroop : public IdStarTable<ConfigTroopRecord> {
public:
  // Null if the table has no row for this troop at this star.
  const ConfigTroopRecord* GetTroop(TroopId id, int star) const { return Find(id, star); }
  // In the order of the table.
  std::vector<const ConfigTroopRecord*> GetListTroopByClass(UnitClass unitClass, int star) const;
  std::vector<const ConfigTroopRecord*> GetListTroopByRarity(TroopRarity rarity, int star) const;
  // Takes no star, since it gives the ids of those that have a row at star 1.
  std::vector<TroopId> GetListTroopByRarity(TroopRarity rarity) const;
};

}  // namespace Tarnholm
