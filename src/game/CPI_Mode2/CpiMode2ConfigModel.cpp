/*
 * Cleans and compares the spell choices of a craft, so that a dropped choice can be matched with
 * the row that offered it.
 */
#include "game/CPI_Mode2/CpiMode2ConfigModel.h"

#include <algorithm>

#include "engine/base/Text.h"

namespace Quillora::CpiMode2 {

CpiMode2CraftSpellChoice::CpiMode2CraftSpellChoice(std::string_view spellId, int level)
    : _spellId(engine::Trim(spellId)), _level(std::max(level, 1)) {}

// The case of the id doesn't matter but the level does: "fire" 2 equals "FIRE" 2, not "fire" 3.
bool CpiMode2CraftSpellChoice::IsSameAs(const CpiMode2CraftSpellChoice& other) const {
  return IsValid() && engine::SameIgnoringCase(_spellId, other._spellId) && _level == other._level;
}

bool CpiMode2CraftOptionRow::Offers(const CpiMode2CraftSpellChoice& choice) const {
  return choice.IsSameAs(OptionA) || choice.IsSameAs(OptionB) || choice.IsSameAs(OptionC);
}

}  // namespace Quillora::CpiMode2
