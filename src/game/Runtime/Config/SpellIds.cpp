/*
 * Takes spell ids apart: finds their element and maps the variants b and c to a.
 */
#include "game/Runtime/Config/SpellIds.h"

namespace Quillora {

std::string_view ElementOfSpellId(std::string_view spellId) {
  std::size_t mark = spellId.find('_');
  return mark == 0 || mark == spellId.npos ? spellId : spellId.substr(0, mark);
}

Spell ElementNamed(std::string_view name) {
  return engine::ParseEnum<Spell>(engine::Trim(name), true).value_or(Spell());
}

bool TryBuildLegacyDefenseAliasId(std::string_view spellId, std::string& aliasSpellId) {
  aliasSpellId.clear();
  spellId = engine::Trim(spellId);
  std::size_t mark = spellId.rfind('_');
  // The last mark must be followed by at least one digit and a letter: in Fire_3b it is at 4 and
  // the size is 7, which just passes.
  if (mark == 0 || mark == spellId.npos || spellId.size() < mark + 3) return false;
  std::string_view digits = spellId.substr(mark + 1, spellId.size() - mark - 2);
  if (digits.find_first_not_of("0123456789") != digits.npos) return false;
  if (std::string_view("bBcC").find(spellId.back()) == std::string_view::npos) return false;
  aliasSpellId = spellId;
  aliasSpellId.back() = 'a';
  return true;
}

}  // namespace Quillora
