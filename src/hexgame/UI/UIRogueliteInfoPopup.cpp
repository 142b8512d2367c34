/*
 * Shows rarity, icon and description of a perk that the player holds, with the description for the
 * star it has now rather than the next one.
 */
#include "hexgame/UI/UIRogueliteInfoPopup.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Config/ConfigRogueliteChoice.h"
#include "hexgame/UI/Icons.h"
#include "hexgame/UI/UIRogueliteRarity.h"

namespace Tarnholm {

DESCRIBE(UIRogueliteInfoPopup) {
  BASE(UIPopup);
  FIELDS(_uiRarity, _imgIcon, _txtDescription);
}

void UIRogueliteInfoPopup::OnShowing() {
  UIPopup::OnShowing();
  const Param* param = ParameterAs<Param>();
  const ConfigRogueliteChoiceRecord* row =
      param ? ConfigManager::RogueliteChoice->GetRogueliteChoice(param->Buff.Id) : nullptr;
  // Without a Param or a row for the perk, the popup still opens, but its contents are left as
  // they were.
  if (!row) return;
  _uiRarity->Set(row->Rarity);
  ShowIcon(_imgIcon, row->Icon);
  _txtDescription->SetText(row->GetDescription(param->Buff.Star));
}

}  // namespace Tarnholm
