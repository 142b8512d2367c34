/*
 * Describes the fields of a reward for consecutive wins.
 */
#include "hexgame/Config/ConfigWinstreak.h"

namespace Tarnholm {

DESCRIBE(ConfigWinstreakRecord) {
  FIELDS(WinstreakCount, Reward);
}

}  // namespace Tarnholm
