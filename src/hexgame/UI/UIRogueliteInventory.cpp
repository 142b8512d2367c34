/*
 * Lists the perks taken in the running battle in a fixed number of places. The inventory goes
 * through the buff manager's perks and the generated places side by side, and each place copies
 * its perk. A tap on a filled place opens the info popup with that copy.
 */
#include "hexgame/UI/UIRogueliteInventory.h"

#include "engine/ui/Image.h"
#include "frameworks/ui/Utils/ListItemGenerator.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Config/ConfigRogueliteChoice.h"
#include "hexgame/UI/Icons.h"
#include "hexgame/UI/PopupName.h"
#include "hexgame/UI/UIRogueliteInfoPopup.h"
#include "hexgame/UI/UIRogueliteRarity.h"

namespace Tarnholm {

DESCRIBE(UIRogueliteInvenItem) {
  FIELDS(_objContent, _uiRarity, _imgIcon);
  METHODS(OnBtnClick);
}
DESCRIBE(UIRogueliteInventory) {
  FIELDS(_lstItemGenerator, _itemCount);
}

void UIRogueliteInvenItem::Setup(const PerkBuff* perkBuff) {
  _perkBuff = perkBuff ? *perkBuff : PerkBuff{};
  const ConfigRogueliteChoiceRecord* row = ConfigManager::RogueliteChoice->GetRogueliteChoice(_perkBuff.Id);
  // An unknown id is treated like an empty place: the content is hidden.
  _objContent->SetActive(row != nullptr);
  if (!row) return;
  _uiRarity->Set(row->Rarity);
  ShowIcon(_imgIcon, row->Icon);
}

void UIRogueliteInvenItem::OnBtnClick() {
  if (_perkBuff.Star > 0) ShowPopup(PopupName::RogueliteInfo, UIRogueliteInfoPopup::Param{_perkBuff});
}

void UIRogueliteInventory::Setup() {
  const GamePlayManager* battle = GamePlayManager::Instance();
  if (!battle || !battle->BuffManager() || !_lstItemGenerator) return;
  const auto& perks = battle->BuffManager()->AllPerks();
  auto perk = perks.begin();
  for (auto* item : _lstItemGenerator->Setup<UIRogueliteInvenItem>(_itemCount)) {
    // With 24 places and 3 perks, the first 3 are filled and 21 get null and look empty. Perks
    // beyond _itemCount aren't shown. The pointer need only last for this call, as Setup copies.
    item->Setup(perk == perks.end() ? nullptr : &(perk++)->second);
  }
}

}  // namespace Tarnholm
