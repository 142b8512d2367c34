/*
 * Ends a won battle like any other, and shows an extra object if the stage won was
 * ConfigStage::MaxStage.
 */
#include "hexgame/UI/UIWinPopup.h"

#include "hexgame/Config/ConfigStage.h"

namespace Tarnholm {

DESCRIBE(UIWinPopup) {
  BASE(UIBattleEndPopup);
  FIELDS(_objAllWon);
}

void UIWinPopup::OnShowing() {
  UIBattleEndPopup::OnShowing();
  const Param* param = ParameterAs<Param>();
  _objAllWon->SetActive(param && param->Stage == ConfigStage::MaxStage);
}

}  // namespace Tarnholm
