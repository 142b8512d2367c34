/*
 * Describes the fields of a building placed on a stage's board.
 */
#include "hexgame/Config/ConfigStageBuilding.h"

namespace Tarnholm {

DESCRIBE(ConfigStageBuildingRecord) {
  FIELDS(Stage, Id, Star, Q, R, GateIndex, Locked);
}

}  // namespace Tarnholm
