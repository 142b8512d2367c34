#include "hexgame/UI/UIGamePlayPopup.h"

namespace Tarnholm {

DESCRIBE(UIGamePlayPopup) {
  BASE(UIPopup);
}

}  // namespace Tarnholm
