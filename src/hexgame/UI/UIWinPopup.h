#pragma once

#include "hexgame/UI/UIBattleEndPopup.h"

namespace Tarnholm {

// The end of a battle that was won.
class UIWinPopup : public UIBattleEndPopup {
  COMPONENT(UIWinPopup)
protected:
  void OnShowing() override;

private:
  engine::Ref<engine::SceneObject> _objAllWon;  // after the last stage
};

}  // namespace Tarnholm
