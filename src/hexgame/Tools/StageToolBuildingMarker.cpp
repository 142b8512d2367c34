/*
 * Describes a marker's three fields to the engine and finds the BuildingController among its
 * components.
 */
#include "hexgame/Tools/StageToolBuildingMarker.h"

#include "hexgame/Building/BuildingController.h"

namespace Tarnholm {

DESCRIBE(StageToolBuildingMarker) {
  FIELDS(StageId, GateIndex, Locked);
}

BuildingController* StageToolBuildingMarker::Building() const {
  return GetComponent<BuildingController>();
}

}  // namespace Tarnholm
