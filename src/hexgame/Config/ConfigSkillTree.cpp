/*
 * Describes the fields that give a skill its name.
 */
#include "hexgame/Config/ConfigSkillTree.h"

namespace Tarnholm {

DESCRIBE(ConfigSkillTreeRecord) {
  FIELDS(SkillId, SkillName);
}

}  // namespace Tarnholm
