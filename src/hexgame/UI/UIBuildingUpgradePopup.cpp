/*
 * Describes the popup with nothing beyond its base, UIPopup.
 */
#include "hexgame/UI/UIBuildingUpgradePopup.h"

namespace Tarnholm {

DESCRIBE(UIBuildingUpgradePopup) {
  BASE(UIPopup);
}

}  // namespace Tarnholm
