/*
 * Describes a troop's fields and lists troops by class or rarity. Each list comes from a pass over
 * all rows, not from the index, and is empty when nothing fits.
 */
#include "hexgame/Config/ConfigTroop.h"

namespace Tarnholm {

DESCRIBE(ConfigTroopRecord) {
  FIELDS(Id, Class, Rarity, Star, HP, Attack, Speed, CritRate, CritDamage);
}

std::vector<const ConfigTroopRecord*> ConfigTroop::GetListTroopByClass(UnitClass unitClass, int star) const {
  std::vector<const ConfigTroopRecord*> troops;
  for (const ConfigTroopRecord& troop : Records()) {
    if (troop.Class == unitClass && troop.Star == star) troops.push_back(&troop);
  }
  return troops;
}

std::vector<const ConfigTroopRecord*> ConfigTroop::GetListTroopByRarity(TroopRarity rarity, int star) const {
  std::vector<const ConfigTroopRecord*> troops;
  for (const ConfigTroopRecord& troop : Records()) {
    if (troop.Rarity == rarity && troop.Star == star) troops.push_back(&troop);
  }
  return troops;
}

std::vector<TroopId> ConfigTroop::GetListTroopByRarity(TroopRarity rarity) const {
  std::vector<TroopId> ids;
  // The rows of star 1 stand for the troops, so that one with rows for several stars isn't listed
  // once for each. A troop without such a row is left out.
  for (const ConfigTroopRecord* troop : GetListTroopByRarity(rarity, 1)) ids.push_back(troop->Id);
  return ids;
}

}  // namespace Tarnholm
