#include "hexgame/UI/UILosePopup.h"

namespace Tarnholm {

DESCRIBE(UILosePopup) {
  BASE(UIPopup);
}

}  // namespace Tarnholm
