/*
 * Describes the fields that tie a troop to its stage.
 */
#include "hexgame/Config/ConfigTroopUnlock.h"

namespace Tarnholm {

DESCRIBE(ConfigTroopUnlockRecord) {
  FIELDS(Id, Stage);
}

}  // namespace Tarnholm
