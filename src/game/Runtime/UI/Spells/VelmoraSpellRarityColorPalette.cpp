/*
 * Turns a rarity into the colour set for it in the palette. Each rarity with a case has its own
 * field, so one colour can be changed without touching the others.
 */
#include "game/Runtime/UI/Spells/VelmoraSpellRarityColorPalette.h"

namespace Quillora {

DESCRIBE(VelmoraSpellRarityColorPalette) {
  FIELDS(_fallbackColor, _commonColor, _uncommonColor, _rareColor, _epicColor, _heroicColor, _mythicColor,
         _ancientColor, _sacredColor, _relicColor, _divineColor);
}

engine::Color VelmoraSpellRarityColorPalette::GetColor(VelmoraRarity rarity) const {
  switch (rarity) {
    case VelmoraRarity::Common:
      return _commonColor;
    case VelmoraRarity::Uncommon:
      return _uncommonColor;
    case VelmoraRarity::Rare:
      return _rareColor;
    case VelmoraRarity::Epic:
      return _epicColor;
    case VelmoraRarity::Heroic:
      return _heroicColor;
    case VelmoraRarity::Mythic:
      return _mythicColor;
    case VelmoraRarity::Ancient:
      return _ancientColor;
    case VelmoraRarity::Sacred:
      return _sacredColor;
    case VelmoraRarity::Relic:
      return _relicColor;
    case VelmoraRarity::Divine:
      return _divineColor;
  }
  // Reached by a value that has no case above, so a new rarity shows in this colour until it gets
  // one.
  return _fallbackColor;
}

}  // namespace Quillora
