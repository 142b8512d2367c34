#pragma once

#include "hexgame/UI/UIBattleEndPopup.h"

namespace Tarnholm {

// The end of a battle that was lost.
class UILosePopup : public UIBattleEndPopup {
  COMPONENT(UILosePopup)
public:
  void OnReplayClick();  // the same stage once more, at once
};

}  // namespace Tarnholm
