/*
 * Describes the stats of each rarity, finds them by Rarity, and can check that the numbers in the
 * table make rarities grow strictly stronger.
 */
#include "game/Runtime/Config/ConfigRarityStat.h"

#include <algorithm>

namespace Quillora {

DESCRIBE(ConfigRarityStatRecord) {
  FIELDS(Rarity, MaxLevel, BaseHp, BaseAttack, HpPerLevel, AttackPerLevel);
}

void ConfigRarityStat::RebuildIndex() {
  RebuildIndexByField("Rarity");
}

const ConfigRarityStatRecord* ConfigRarityStat::Get(VelmoraRarity rarity) const {
  return GetRecordByIndex("Rarity", rarity);
}

bool ConfigRarityStat::ValidateStrictRarityOrder() const {
  // Compares neighbours from 1 and 2 up to 9 and 10; a missing row fails the check.
  for (int rarity = 2; rarity <= 10; ++rarity) {
    const ConfigRarityStatRecord* lower = Get(static_cast<VelmoraRarity>(rarity - 1));
    const ConfigRarityStatRecord* upper = Get(static_cast<VelmoraRarity>(rarity));
    if (!lower || !upper) return false;
    // Level 1 has the bare base, so the top level adds MaxLevel - 1 steps: 100 with 10 per level
    // and 5 levels ends at 140, and the next base must be above that.
    int levels = std::max(1, lower->MaxLevel) - 1;
    if (upper->BaseHp <= lower->BaseHp + lower->HpPerLevel * levels) return false;
    if (upper->BaseAttack <= lower->BaseAttack + lower->AttackPerLevel * levels) return false;
  }
  return true;
}

}  // namespace Quillora
