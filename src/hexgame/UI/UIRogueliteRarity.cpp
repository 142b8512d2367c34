/*
 * Shows a rarity as a frame, a name and a colour, using its enum value as the index into both
 * lists.
 */
#include "hexgame/UI/UIRogueliteRarity.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Tarnholm {

DESCRIBE(UIRogueliteRarity) {
  FIELDS(_imgBg, _lstBg, _txtRarity, _lstColor);
}

void UIRogueliteRarity::Set(RogueliteChoiceRarity rarity) {
  auto index = static_cast<size_t>(rarity);
  // A rarity beyond the end of the list keeps the frame that is there.
  if (_imgBg && index < _lstBg.size()) _imgBg->SetSprite(_lstBg[index]);
  if (!_txtRarity) return;
  _txtRarity->SetText(engine::EnumName(rarity));
  if (index < _lstColor.size()) _txtRarity->SetColor(_lstColor[index]);
}

}  // namespace Tarnholm
