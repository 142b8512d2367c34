/*
 * Describes the level rows and turns experience into a level by counting the rows reached.
 */
#include "hexgame/Config/ConfigRogueliteLevel.h"

namespace Tarnholm {

DESCRIBE(ConfigRogueliteLevelRecord) {
  FIELDS(Level, Exp);
}

int ConfigRogueliteLevel::GetLevelByExp(int exp) const {
  int level = 0;
  for (const ConfigRogueliteLevelRecord& row : Records()) {
    // Needs rows by rising Exp: with 0, 10 and 30, an exp of 12 gives level 2.
    if (row.Exp > exp) break;
    ++level;
  }
  return level;
}

}  // namespace Tarnholm
