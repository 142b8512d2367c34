#pragma once

#include "hexgame/UI/UIBattleEndPopup.h"

namespace Tarnholm {

// The end of a battle that was lost.
class UILosePopup : public UIBattleEndPopup {
  COMPONENT(UILosePopup)
};

}  // namespace Tarnholm
