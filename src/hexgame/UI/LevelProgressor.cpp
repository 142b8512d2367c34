/*
 * Describes a level bar that adds nothing to its base.
 */
#include "hexgame/UI/LevelProgressor.h"

namespace Tarnholm {

DESCRIBE(LevelProgressor) {
  BASE(LevelBar);
}

}  // namespace Tarnholm
