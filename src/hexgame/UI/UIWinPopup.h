#pragma once

#include "hexgame/UI/UIBattleEndPopup.h"

namespace Tarnholm {

// The end of a battle that was won.
class UIWinPopup : public UIBattleEndPopup {
  COMPONENT(UIWinPopup)
};

}  // namespace Tarnholm
