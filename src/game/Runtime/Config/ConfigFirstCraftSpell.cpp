/*
 * Describes the first-craft records and finds one by CraftIndex; two methods of the record tidy
 * its raw Element and Rarity for callers.
 */
#include "game/Runtime/Config/ConfigFirstCraftSpell.h"

#include <algorithm>

#include "engine/base/Text.h"

namespace Quillora {

DESCRIBE(ConfigFirstCraftSpellRecord) {
  FIELDS(CraftIndex, Element, Rarity, MinLevel, MaxLevel);
}

std::string_view ConfigFirstCraftSpellRecord::GetPreferredElement() const {
  return engine::Trim(Element);
}

// A rarity outside Common to Divine becomes the nearer end of that range.
VelmoraRarity ConfigFirstCraftSpellRecord::GetNormalizedRarity() const {
  return std::clamp(Rarity, VelmoraRarity::Common, VelmoraRarity::Divine);
}

void ConfigFirstCraftSpell::RebuildIndex() {
  RebuildIndexByField("CraftIndex");
}

const ConfigFirstCraftSpellRecord* ConfigFirstCraftSpell::Get(int craftIndex) const {
  return GetRecordByIndex("CraftIndex", craftIndex);
}

}  // namespace Quillora
