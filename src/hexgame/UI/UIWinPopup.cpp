#include "hexgame/UI/UIWinPopup.h"

namespace Tarnholm {

DESCRIBE(UIWinPopup) {
  BASE(UIPopup);
}

}  // namespace Tarnholm
