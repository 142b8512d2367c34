#include "hexgame/UI/UIRogueliteInfoPopup.h"

namespace Tarnholm {

DESCRIBE(UIRogueliteInfoPopup) {
  BASE(UIPopup);
}

}  // namespace Tarnholm
