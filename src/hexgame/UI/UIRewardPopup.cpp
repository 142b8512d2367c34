#include "hexgame/UI/UIRewardPopup.h"

namespace Tarnholm {

DESCRIBE(UIRewardPopup) {
  BASE(UIPopup);
}

}  // namespace Tarnholm
