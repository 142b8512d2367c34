/*
 * Names the fields of an enemy's table row.
 */
#include "hexgame/Config/ConfigEnemy.h"

namespace Tarnholm {

DESCRIBE(ConfigEnemyRecord) {
  FIELDS(Id, Class, HP, Speed, Attack, AttackSpeed, AttackRange, MaxReloadCount, ReloadTime, RogueliteExp);
}

}  // namespace Tarnholm
