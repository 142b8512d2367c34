/*
 * Fills one tile of the choice popup with a perk and reports a tap on it. Setup asks the battle's
 * buff manager how far the player has this perk already, and shows the next star with the
 * description for it. A tap only passes the tile on to the popup, which takes the perk by the
 * tile's Id.
 */
#include "hexgame/UI/UIRogueliteChoiceItem.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "hexgame/Battle/BuffManager.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Config/ConfigRogueliteChoice.h"
#include "hexgame/UI/Icons.h"
#include "hexgame/UI/UIRogueliteChoicePopup.h"
#include "hexgame/UI/UIRogueliteRarity.h"

namespace Tarnholm {

DESCRIBE(UIRogueliteChoiceItem) {
  FIELDS(_uiPopup, _uiRarity, _lstStars, _imgIcon, _txtDescription);
  METHODS(OnBtnClick);
}

RogueliteChoiceRarity UIRogueliteChoiceItem::GetRarity() const {
  const ConfigRogueliteChoiceRecord* row = ConfigManager::RogueliteChoice->GetRogueliteChoice(_id);
  // An id without a row, such as that of a tile not yet set up, may count as Rare.
  return row ? row->Rarity : RogueliteChoiceRarity::Rare;
}

void UIRogueliteChoiceItem::Setup(RogueliteChoiceId id) {
  _id = id;
  const GamePlayManager* battle = GamePlayManager::Instance();
  const PerkBuff* taken = battle && battle->BuffManager() ? battle->BuffManager()->GetPerkBuff(id) : nullptr;
  int star = taken ? taken->Star + 1 : 1;
  // A perk held at star 1 gives star 2 here: the tiles' stars 0 and 1 light up, the others go
  // dark. One not yet taken lights a single star.
  for (int i = 0; engine::SceneObject * lit : _lstStars) lit->SetActive(i++ < star);
  const ConfigRogueliteChoiceRecord* row = ConfigManager::RogueliteChoice->GetRogueliteChoice(id);
  if (!row) return;
  _uiRarity->Set(row->Rarity);
  ShowIcon(_imgIcon, row->Icon);
  _txtDescription->SetText(row->GetDescription(star));
}

void UIRogueliteChoiceItem::OnBtnClick() {
  if (_uiPopup) _uiPopup->Choose(*this);
}

}  // namespace Tarnholm
