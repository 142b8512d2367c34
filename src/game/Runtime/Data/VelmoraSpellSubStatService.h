#pragma once

#include <vector>

#include "game/Runtime/Data/VelmoraSpellSubStat.h"

namespace Quillora {

struct VelmoraItem;

// Rolls the extra stats of a spell: once, as soon as the tables are there; then they are its own for good.
struct VelmoraSpellSubStatService {
  static void EnsureInitialized(VelmoraItem& item);
  // No stat comes twice.
  static std::vector<VelmoraSpellSubStat> RollSubStats(const VelmoraItem& item);
  static float RollValue(SpellSubStatType type);
  static const std::vector<SpellSubStatType>& GetPool(SpellType spellType);
};

}  // namespace Quillora
