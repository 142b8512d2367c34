/*
 * Decides which extra stats a spell gets and how strong they are. EnsureInitialized is the way in
 * for an item: it has RollSubStats pick the stats, which takes the number from the item's rarity,
 * the candidates from its type and each strength from RollValue. The outcome is stored in the item
 * together with a flag, so later calls leave it alone.
 */
#include "game/Runtime/Data/VelmoraSpellSubStatService.h"

#include <algorithm>

#include "engine/base/Math.h"
#include "engine/base/Random.h"
#include "game/Runtime/Config/ConfigSpellSubStatCount.h"
#include "game/Runtime/Config/ConfigSpellSubStatValue.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"
#include "game/Runtime/Data/VelmoraItem.h"

namespace Quillora {

using enum SpellSubStatType;

const std::vector<SpellSubStatType>& VelmoraSpellSubStatService::GetPool(SpellType spellType) {
  static const std::vector<SpellSubStatType> attack = {MaxHPPercent, AttackSpeedPercent, CritChance,
                                                       CritDamage,   HealRegenPercent,   LifestealPercent,
                                                       BlockChance,  DoubleChance};
  static const std::vector<SpellSubStatType> defense = {AttackPercent,    CritChance,       CritDamage,
                                                        HealRegenPercent, LifestealPercent, BlockChance};
  return spellType == SpellType::Defense ? defense : attack;
}

void VelmoraSpellSubStatService::EnsureInitialized(VelmoraItem& item) {
  bool hasTables = VelmoraConfigManager::Spell && VelmoraConfigManager::SpellSubStatCount &&
                   VelmoraConfigManager::SpellSubStatValue;
  if (item.SubStatsInitialized || !hasTables) return;
  item.SubStats = RollSubStats(item);
  // Set even if the roll gave no stats; otherwise such a spell would be rolled again at the next
  // call.
  item.SubStatsInitialized = true;
}

std::vector<VelmoraSpellSubStat> VelmoraSpellSubStatService::RollSubStats(const VelmoraItem& item) {
  const auto& counts = VelmoraConfigManager::SpellSubStatCount;
  const ConfigSpellSubStatCountRecord* range = counts ? counts->Get(item.GetRarity()) : nullptr;
  if (!range) return {};
  std::vector<SpellSubStatType> pool = GetPool(item.GetSpellType());
  int least = std::max(0, range->MinCount);
  // A maximum below the minimum is raised to it: 2 and 1 give exactly 2.
  int most = std::max(least, range->MaxCount);
  int count = most > 0 ? engine::Random::Range(least, most + 1) : 0;

  std::vector<VelmoraSpellSubStat> stats;
  // Ends early when the pool runs dry: a count of 9 gives an attack spell its 8 different stats.
  for (; count > 0 && !pool.empty(); --count) {
    auto drawn = pool.begin() + engine::Random::Range(0, static_cast<int>(pool.size()));
    stats.push_back({*drawn, RollValue(*drawn)});
    // Comes last, since erasing makes the iterator invalid.
    pool.erase(drawn);
  }
  return stats;
}

float VelmoraSpellSubStatService::RollValue(SpellSubStatType type) {
  const auto& values = VelmoraConfigManager::SpellSubStatValue;
  const ConfigSpellSubStatValueRecord* range = values ? values->Get(type) : nullptr;
  float least = range ? range->MinValue : 0;
  float most = range ? std::max(least, range->MaxValue) : 0;
  // Four decimals of a fraction are hundredths of a percent: 0.04567 becomes 0.0457, or 4.57 %.
  return static_cast<float>(engine::RoundAway(engine::Random::Range(least, most), 4));
}

}  // namespace Quillora
