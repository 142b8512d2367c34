/*
 * Adds to the common end of a battle a sign for a lost streak and a replay of the same stage;
 * without a parameter the sign stays hidden and replay does nothing.
 */
#include "hexgame/UI/UILosePopup.h"

#include "hexgame/UI/EnterBattle.h"

namespace Tarnholm {

DESCRIBE(UILosePopup) {
  BASE(UIBattleEndPopup);
  FIELDS(_objStreak);
  METHODS(OnReplayClick);
}

void UILosePopup::OnShowing() {
  UIBattleEndPopup::OnShowing();
  const Param* param = ParameterAs<Param>();
  _objStreak->SetActive(param && param->EndsStreak);
}

void UILosePopup::OnReplayClick() {
  if (const Param* param = ParameterAs<Param>()) EnterBattle(param->Stage);
}

}  // namespace Tarnholm
