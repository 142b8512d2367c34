#include "game/CPI_Mode2/CpiMode2CraftOptionView.h"

#include "game/Runtime/Data/VelmoraItem.h"
#include "game/Runtime/UI/CommonIcons.h"

namespace Quillora::CpiMode2 {

using UI::CommonIcons;
using UI::ShowSprite;

DESCRIBE(CpiMode2CraftOptionView) {
  BASE(CraftCard);
  FIELDS(_imgSpellIcon, _imgRarity, _imgCard);
}

void CpiMode2CraftOptionView::Bind(const CpiMode2CraftSpellChoice& choice, DropAttempt onDropAttempt) {
  _choice = choice;
  _onDropAttempt = std::move(onDropAttempt);
  const VelmoraItem spell{.SpellId = choice.SpellId(), .Level = choice.Level()};
  ShowSprite(_imgCard, CommonIcons::Get("mode_card_" + std::string(spell.GetElement())));
  if (_imgRarity != _imgSpellIcon) ShowSprite(_imgRarity, CommonIcons::RarityDisc(&spell));
  ShowSprite(_imgSpellIcon, CommonIcons::GetAnyCase(choice.SpellId() + "_Icon"));
  Owner()->SetActive(choice.IsValid());
  CraftCard::Bind();
}

// In the hand it is the spell itself.
void CpiMode2CraftOptionView::ShowHeld(bool held) {
  if (_imgCard) _imgCard->SetEnabled(_imgCard->GetSprite() && !held);
}

}  // namespace Quillora::CpiMode2
