/*
 * Describes the fields of a tower's row for one star.
 */
#include "hexgame/Config/ConfigTower.h"

namespace Tarnholm {

DESCRIBE(ConfigTowerRecord) {
  FIELDS(Id, Star, Attack, AttackRange, AttackSpeed, ReloadTime, MaxReloadCount);
}

}  // namespace Tarnholm
