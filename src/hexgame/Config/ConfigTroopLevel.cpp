/*
 * Describes the fields of a troop level's bonuses and cost.
 */
#include "hexgame/Config/ConfigTroopLevel.h"

namespace Tarnholm {

DESCRIBE(ConfigTroopLevelRecord) {
  FIELDS(Level, HpAddPercent, AttackAddPercent, CostCoin, Stage);
}

}  // namespace Tarnholm
