#include "hexgame/UI/UIWinPopup.h"

namespace Tarnholm {

DESCRIBE(UIWinPopup) {
  BASE(UIBattleEndPopup);
}

}  // namespace Tarnholm
