/*
 * Draws the riddle from the slots as they will be once all crafting is done, looking up each
 * token's sprites by its spell id, and swaps the question for the answer's picture as soon as no
 * slot is empty at present.
 */
#include "game/CPI_Mode4/CpiMode4RiddleView.h"

#include "game/CPI_Mode4/CpiMode4ModeController.h"
#include "game/Runtime/Config/ConfigSpell.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"
#include "game/Runtime/UI/CommonIcons.h"

namespace Quillora::CpiMode4 {

DESCRIBE(CpiMode4RiddleView) {
  FIELDS(_tokens, _pluses, _question, _answer);
}

TokenPictures TokenPictures::Of(const CpiMode4ModeController& controller, CpiMode4SlotToken token) {
  const std::string spellId = controller.GetBaseSpellId(token);
  // Without a base spell both sprites stay null. A missing spell record costs only the rarity
  // frame, since the icon needs just the id.
  if (spellId.empty()) return {};
  const auto& spells = VelmoraConfigManager::Spell;
  const ConfigSpellRecord* spell = spells ? spells->Get(spellId) : nullptr;
  return {UI::CommonIcons::Get(spellId + "_Icon"),
          spell ? UI::CommonIcons::Get("bg_cir_" + engine::EnumName(spell->Rarity)) : nullptr};
}

void CpiMode4RiddleView::Show(const CpiMode4ModeController& controller) {
  const CpiMode4ModeController::Slots slots = controller.SlotsOnceCrafted();
  bool isSolved = true;
  for (std::size_t i = 0; i < slots.size() && i < _tokens.size(); ++i) {
    const TokenPictures pictures = TokenPictures::Of(controller, slots[i]);
    if (_tokens[i]) _tokens[i]->ApplyVisual(slots[i], pictures.Icon, pictures.RarityFrame);
    if (i > 0 && i <= _pluses.size() && _pluses[i - 1]) _pluses[i - 1]->SetActive(IsElement(slots[i]));
    // This asks what lies in the slot now, not slots[i], which already holds tokens still to come.
    // Runtime slots count from 1, hence i + 1.
    isSolved &= controller.GetRuntimeSlotToken(static_cast<int>(i) + 1) != CpiMode4SlotToken::Empty;
  }
  if (_question) _question->SetActive(!isSolved);
  if (!_answer) return;
  _answer->Owner()->SetActive(isSolved);
  UI::ShowSprite(_answer, UI::CommonIcons::Get(controller.ResolveProjectileId(slots)));
}

}  // namespace Quillora::CpiMode4
