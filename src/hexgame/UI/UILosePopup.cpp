#include "hexgame/UI/UILosePopup.h"

#include "hexgame/UI/EnterBattle.h"

namespace Tarnholm {

DESCRIBE(UILosePopup) {
  BASE(UIBattleEndPopup);
  METHODS(OnReplayClick);
}

void UILosePopup::OnReplayClick() {
  if (const Param* param = ParameterAs<Param>()) EnterBattle(param->Stage);
}

}  // namespace Tarnholm
