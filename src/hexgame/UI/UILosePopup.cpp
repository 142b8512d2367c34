#include "hexgame/UI/UILosePopup.h"

namespace Tarnholm {

DESCRIBE(UILosePopup) {
  BASE(UIBattleEndPopup);
}

}  // namespace Tarnholm
