/*
 * Describes the popup with nothing beyond its base, UIPopup.
 */
#include "hexgame/UI/UIFeatureRewardPopup.h"

namespace Tarnholm {

DESCRIBE(UIFeatureRewardPopup) {
  BASE(UIPopup);
}

}  // namespace Tarnholm
