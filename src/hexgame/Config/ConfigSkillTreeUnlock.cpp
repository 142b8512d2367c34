/*
 * Describes the fields of a node in the skill tree.
 */
#include "hexgame/Config/ConfigSkillTreeUnlock.h"

namespace Tarnholm {

DESCRIBE(ConfigSkillTreeUnlockRecord) {
  FIELDS(Index, Stage, SkillId, Value, AddValue, Cost);
}

}  // namespace Tarnholm
