/*
 * Works out what a crafted spell is worth, rolls its extra stats and keeps the best craft of each
 * element. The getters of VelmoraItem look the spell up in the config tables at each call and
 * store nothing, so their answers change once the tables are loaded. The rolled stats, in
 * contrast, are stored in the item, and a flag keeps them from being rolled again. The craft
 * caches work apart from the items, on an element's name, a rarity and a level.
 */
#include "game/Runtime/Data/VelmoraItem.h"

#include <algorithm>

#include "engine/base/Math.h"
#include "engine/base/Random.h"
#include "game/Runtime/Config/SpellTables.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"

namespace Quillora {

using enum SpellSubStatType;

DESCRIBE(VelmoraSpellSubStat) {
  FIELDS(Type, Value);
}
DESCRIBE(VelmoraItem) {
  FIELDS(InstanceId, SpellId, Level, SubStatsInitialized, SubStats);
}
DESCRIBE(VelmoraElementCraftCache) {
  FIELDS(Element, Rarity, Level);
}

namespace {

// "Fire_3a" is of rarity 3.
VelmoraRarity RarityOfId(std::string_view spellId) {
  // Takes the digits right after the last underscore: "Fire_3a" leaves "3a", then "3". "Fire_12"
  // is held at 10, Divine, and an id without an underscore or a number counts as Common.
  std::size_t mark = spellId.rfind('_');
  if (mark == spellId.npos) return VelmoraRarity::Common;
  std::string_view digits = spellId.substr(mark + 1);
  digits = digits.substr(0, digits.find_first_not_of("0123456789"));
  return static_cast<VelmoraRarity>(std::clamp(engine::ParseInt(digits).value_or(1), 1, 10));
}

const ConfigRarityStatRecord* FindRarityStat(VelmoraRarity rarity) {
  return VelmoraConfigManager::RarityStat ? VelmoraConfigManager::RarityStat->Get(rarity) : nullptr;
}

// Level 1 is worth the base alone: base 10, 2 per level, level 5 and no extra give 10 + 2 * 4 =
// 18. Level 0, the default of an item, counts as 1. The inner max keeps the upper bound from
// falling below the lower one, which std::clamp doesn't allow.
double StatAtLevel(double base, double perLevel, int level, int maxLevel, double extra) {
  return engine::RoundAway(base + perLevel * (std::clamp(level, 1, std::max(1, maxLevel)) - 1) + extra, 2);
}

}  // namespace

// Whatever isn't Defense draws from the attack pool, in line with GetSpellType, which takes
// unknown spells for attacks.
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
  // Waits for the spell table too, as it decides the type and rarity that the roll depends on. A
  // roll made from the fallbacks would stick to the item.
  if (item.SubStatsInitialized || !hasTables) return;
  item.SubStats = RollSubStats(item);
  item.SubStatsInitialized = true;
}

std::vector<VelmoraSpellSubStat> VelmoraSpellSubStatService::RollSubStats(const VelmoraItem& item) {
  const auto& counts = VelmoraConfigManager::SpellSubStatCount;
  const ConfigSpellSubStatCountRecord* range = counts ? counts->Get(item.GetRarity()) : nullptr;
  if (!range) return {};
  // A copy, since drawing removes entries and the pool itself is shared by all spells.
  std::vector<SpellSubStatType> pool = GetPool(item.GetSpellType());
  int least = std::max(0, range->MinCount);
  int most = std::max(least, range->MaxCount);
  // The upper end of an integer Range is left out, hence the + 1: a MinCount of 1 and a MaxCount
  // of 3 give 1, 2 or 3.
  int count = most > 0 ? engine::Random::Range(least, most + 1) : 0;

  std::vector<VelmoraSpellSubStat> stats;
  for (; count > 0 && !pool.empty(); --count) {
    auto drawn = pool.begin() + engine::Random::Range(0, static_cast<int>(pool.size()));
    stats.push_back({*drawn, RollValue(*drawn)});
    pool.erase(drawn);
  }
  return stats;
}

// Without a range for the stat both bounds are 0, and so is the value.
float VelmoraSpellSubStatService::RollValue(SpellSubStatType type) {
  const auto& values = VelmoraConfigManager::SpellSubStatValue;
  const ConfigSpellSubStatValueRecord* range = values ? values->Get(type) : nullptr;
  float least = range ? range->MinValue : 0;
  float most = range ? std::max(least, range->MaxValue) : 0;
  return static_cast<float>(engine::RoundAway(engine::Random::Range(least, most), 4));
}

const ConfigSpellRecord* VelmoraItem::GetSpellConfig() const {
  return VelmoraConfigManager::Spell ? VelmoraConfigManager::Spell->Get(SpellId) : nullptr;
}

SpellType VelmoraItem::GetSpellType() const {
  const ConfigSpellRecord* config = GetSpellConfig();
  return config ? config->SpellType : SpellType::Attack;
}

bool VelmoraItem::GetIsAttackSpell() const {
  return GetSpellType() == SpellType::Attack;
}

// A spell that the table doesn't know still gets a rarity, read from its id.
VelmoraRarity VelmoraItem::GetRarity() const {
  const ConfigSpellRecord* config = GetSpellConfig();
  return config ? config->Rarity : RarityOfId(SpellId);
}

// An element in the table wins over the one in the id. The result is a view and owns no text.
std::string_view VelmoraItem::GetElement() const {
  const ConfigSpellRecord* config = GetSpellConfig();
  if (config && !engine::IsBlank(config->Element())) return config->Element();
  return engine::IsBlank(SpellId) ? std::string_view() : ElementOfSpellId(SpellId);
}

double VelmoraItem::GetHpBonus() const {
  const ConfigSpellRecord* config = GetSpellConfig();
  // An unknown spell gives no hit points, because it counts as an attack spell.
  if (!config || config->SpellType != SpellType::Defense) return 0;
  if (const ConfigRarityStatRecord* stat = FindRarityStat(config->Rarity)) {
    return StatAtLevel(stat->BaseHp, stat->HpPerLevel, Level, stat->MaxLevel, config->HpBonus);
  }
  // Without a record for the rarity, a spell of level 3 gives 10 + 2 * 2 = 14, plus its own bonus.
  return StatAtLevel(10, 2, Level, VelmoraDefine::SpellLevelMax, config->HpBonus);
}

double VelmoraItem::GetAttackBonus() const {
  const ConfigSpellRecord* config = GetSpellConfig();
  // Only a spell known to be of another type is turned away; an unknown one goes on with the
  // rarity from its id and no extra.
  if (config && config->SpellType != SpellType::Attack) return 0;
  double extra = config ? config->AttackBonus : 0;
  if (const ConfigRarityStatRecord* stat = FindRarityStat(config ? config->Rarity : RarityOfId(SpellId))) {
    return StatAtLevel(stat->BaseAttack, stat->AttackPerLevel, Level, stat->MaxLevel, extra);
  }
  return StatAtLevel(3, 0.5, Level, VelmoraDefine::SpellLevelMax, extra);
}

// One of the two parts is always 0, as a spell gives either hit points or attack. An attack of 4
// scores 40, so it outweighs 14 hit points.
double VelmoraItem::GetScore() const {
  return GetHpBonus() + 10 * GetAttackBonus();
}

bool VelmoraItem::IsSameSpell(const VelmoraItem& other) const {
  if (this == &other) return true;
  // Two numbered items are told apart by number alone, even if everything else about them is
  // equal.
  if (InstanceId > 0 && other.InstanceId > 0) return InstanceId == other.InstanceId;
  return engine::SameIgnoringCase(SpellId, other.SpellId) && GetRarity() == other.GetRarity() &&
         Level == other.Level;
}

void VelmoraElementCraftCache::Normalize() {
  Element = std::string(engine::Trim(Element));
  Rarity = std::clamp(Rarity, VelmoraRarity::Common, VelmoraRarity::Divine);
  Level = std::clamp(Level, VelmoraDefine::SpellLevelMin, VelmoraDefine::SpellLevelMax);
}

// The index is -1 because the default, 0, is the slot of the first element.
const VelmoraCraftResult VelmoraCraftResult::Failed = {.SlotIndex = -1};

// An element outside the Spell enum is kept, trimmed, as a key of its own.
std::string VelmoraElementCraftCaches::NormalizeElementKey(std::string_view element) {
  element = engine::Trim(element);
  std::optional<Spell> known = engine::ParseEnum<Spell>(element, true);
  return known ? engine::EnumName(*known) : std::string(element);
}

// Returns a copy and adds nothing to the map when the element has no craft yet.
VelmoraElementCraftCache VelmoraElementCraftCaches::Get(std::string_view element) const {
  std::string key = NormalizeElementKey(element);
  auto found = _caches.find(key);
  return found == _caches.end() ? VelmoraElementCraftCache{.Element = key} : found->second;
}

void VelmoraElementCraftCaches::Merge(std::string_view element, VelmoraRarity rarity, int level) {
  std::string key = NormalizeElementKey(element);
  if (key.empty()) return;
  // Adds the craft if the element is new; the comparison below then finds it equal to itself and
  // changes nothing.
  VelmoraElementCraftCache& best = _caches.try_emplace(key, key, rarity, level).first->second;
  // Pairs compare by rarity first and by level only on a tie: Rare at level 1 beats Uncommon at
  // level 9.
  if (std::pair(rarity, level) > std::pair(best.Rarity, best.Level)) best = {key, rarity, level};
}

std::vector<VelmoraElementCraftCache> VelmoraElementCraftCaches::ToList() const {
  std::vector<VelmoraElementCraftCache> list;
  for (const auto& [key, cache] : _caches) list.push_back(cache);
  return list;
}

}  // namespace Quillora
