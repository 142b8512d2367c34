/*
 * Draws the spell id and the level of a craft from the config tables, with fixed fallbacks where a
 * table or a record is missing. The functions keep no state, so they can be called in any order;
 * the level draw takes its upper limit from the rarity's record.
 */
#include "game/Runtime/Systems/VelmoraSpellRoll.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "game/Runtime/Config/ConfigRarityStat.h"
#include "game/Runtime/Config/ConfigSpell.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"
#include "game/Runtime/Data/VelmoraDefine.h"

namespace Quillora {

namespace {

// None if the rarity has no spell of that element; a blank one means any.
const ConfigSpellRecord* TryPickRandomSpell(VelmoraRarity rarity, std::string_view element) {
  const ConfigSpellRecord* picked = nullptr;
  int candidates = 0;
  for (const ConfigSpellRecord& record : VelmoraConfigManager::Spell->GetByRarity(rarity)) {
    if (engine::IsBlank(record.SpellId)) continue;
    if (!engine::IsBlank(element) && !engine::SameIgnoringCase(record.Element(), element)) continue;
    // Picks fairly in one pass without a list: the first match is always taken, the n-th replaces
    // it with a chance of 1 in n. After three matches each has been kept with a chance of 1 in 3.
    if (engine::Random::Range(0, ++candidates) == 0) picked = &record;
  }
  return picked;
}

}  // namespace

std::string VelmoraSpellRoll::ResolveSpellIdByRarity(VelmoraRarity rarity,
                                                     std::string_view preferredElement) {
  const ConfigSpellRecord* picked = nullptr;
  if (VelmoraConfigManager::Spell) {
    picked = TryPickRandomSpell(rarity, preferredElement);
    if (!picked) picked = TryPickRandomSpell(rarity, {});
  }
  if (picked) return picked->SpellId;
  // Also reached when the table has no usable spell of this rarity, so the id returned here need
  // not be in the table.
  std::string_view element = engine::IsBlank(preferredElement) ? "Fire" : preferredElement;
  return fmt::format("{}_{}a", element, static_cast<int>(rarity));
}

int VelmoraSpellRoll::GetRarityMaxLevel(VelmoraRarity rarity) {
  const auto& stats = VelmoraConfigManager::RarityStat;
  const ConfigRarityStatRecord* stat = stats ? stats->Get(rarity) : nullptr;
  return stat ? std::clamp(stat->MaxLevel, VelmoraDefine::SpellLevelMin, VelmoraDefine::SpellLevelMax)
              : VelmoraDefine::SpellLevelMax;
}

int VelmoraSpellRoll::RollCraftLevelFromRange(VelmoraRarity rarity, int minLevel, int maxLevel) {
  int cap = GetRarityMaxLevel(rarity);
  int least = std::clamp(minLevel, 1, cap);
  // The lower end is limited first and then bounds the upper one, so the range is never empty.
  // With a cap of 10, 8 to 15 draws from 8 to 10, 12 to 15 gives 10, and a reversed 5 to 3 gives
  // 5.
  int most = std::clamp(maxLevel, least, cap);
  return engine::Random::Range(least, most + 1);
}

}  // namespace Quillora
