/*
 * Fills the craft card for one token: Bind shows the spell part for an element or the number part
 * for Multiply3, and keeps the token and the callback for a later drop.
 */
#include "game/CPI_Mode4/CpiMode4CraftOptionView.h"

#include <utility>

namespace Quillora::CpiMode4 {

DESCRIBE(CpiMode4CraftOptionView) {
  BASE(CraftCard);
  FIELDS(_spellRoot, _numberRoot);
}

void CpiMode4CraftOptionView::Bind(CpiMode4SlotToken token, const engine::Sprite* icon,
                                   const engine::Sprite* rarityFrame, DropAttempt onDropAttempt) {
  _token = token;
  _onDropAttempt = std::move(onDropAttempt);
  if (_spellRoot) _spellRoot->SetActive(IsElement(token));
  if (_numberRoot) _numberRoot->SetActive(token == CpiMode4SlotToken::Multiply3);
  CraftCard::Bind(icon, rarityFrame, IsElement(token) ? engine::EnumName(token) : "x3");
}

}  // namespace Quillora::CpiMode4
