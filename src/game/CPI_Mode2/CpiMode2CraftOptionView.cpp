/*
 * Fills a craft card with one spell on offer and passes its drop on to a callback, which decides
 * whether the spell is taken.
 */
#include "game/CPI_Mode2/CpiMode2CraftOptionView.h"

#include "game/Runtime/Data/VelmoraItem.h"
#include "game/Runtime/UI/CommonIcons.h"

namespace Quillora::CpiMode2 {

using UI::CommonIcons;

DESCRIBE(CpiMode2CraftOptionView) {
  BASE(CraftCard);
}

void CpiMode2CraftOptionView::Bind(const CpiMode2CraftSpellChoice& choice, DropAttempt onDropAttempt) {
  _choice = choice;
  _onDropAttempt = std::move(onDropAttempt);
  const VelmoraItem spell{.SpellId = choice.SpellId(), .Level = choice.Level()};
  // HasContent() needs both a valid choice and an active card, so the two are settled before the
  // base class fills the card.
  Owner()->SetActive(choice.IsValid());
  CraftCard::Bind(CommonIcons::GetAnyCase(choice.SpellId() + "_Icon"), CommonIcons::RarityDisc(&spell),
                  spell.GetElement());
}

// It is the spell that goes over to the wizard, not the card.
bool CpiMode2CraftOptionView::TryDrop(engine::Vector2 screenPosition) {
  const bool isTaken = _onDropAttempt(_choice, screenPosition);
  if (isTaken) ShowHeld(true);
  return isTaken;
}

}  // namespace Quillora::CpiMode2
