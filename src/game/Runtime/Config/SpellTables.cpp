/*
 * Builds the lookups of the spell tables and derives shield strength, craft chances and spell book
 * steps from their rows. RebuildIndex must run again whenever the rows change, because the
 * additional maps hold pointers to them. Spells and defence effects are found by id first and then
 * by the alias of an old variant; defence effects can also fall back to their element. Craft
 * chances start as the RarityWeights text, which ParseWeights splits and caches; ChanceOf makes
 * percentages of it, and Rarest and GetNextStep build on those.
 */
#include "game/Runtime/Config/SpellTables.h"

#include <algorithm>
#include <utility>

namespace Quillora {

DESCRIBE(ConfigSpellRecord) {
  FIELDS(SpellId, SpellType, Rarity, HpBonus, AttackBonus, WeaponId, SellGold);
}
DESCRIBE(ConfigAttackSpellWeaponRecord) {
  FIELDS(SpellId, AttackSpeed, AttackRange, ProjectileNumber, Penetration, MaxReloadCount, ReloadTime);
}
DESCRIBE(ConfigDefenseSpellEffectRecord) {
  FIELDS(SpellId, CooldownSeconds, ActiveSeconds, ShieldValue, AttackAddPercent, HPRecoveryMaxHPPercent,
         DebuffTargetCount, TakeDamageAddPercent, UnitEffectId);
}
DESCRIBE(ConfigRarityStatRecord) {
  FIELDS(Rarity, MaxLevel, BaseHp, BaseAttack, HpPerLevel, AttackPerLevel);
}
DESCRIBE(ConfigSpellSubStatCountRecord) {
  FIELDS(Rarity, MinCount, MaxCount);
}
DESCRIBE(ConfigSpellSubStatValueRecord) {
  FIELDS(Type, MinValue, MaxValue);
}
DESCRIBE(ConfigFirstCraftSpellRecord) {
  FIELDS(CraftIndex, Element, Rarity, MinLevel, MaxLevel);
}
DESCRIBE(ConfigProbabilityLevelRecord) {
  FIELDS(Level, UpgradeGoldCost, UpgradeSeconds, SpeedUpGemCost, RarityWeights, AutoCraftBatchCount,
         RewardSpellId, RewardLevel);
}

// The result is a view into the argument and lives no longer than that text. An id that begins
// with the mark is returned whole.
std::string_view ElementOfSpellId(std::string_view spellId) {
  std::size_t mark = spellId.find('_');
  return mark == 0 || mark == spellId.npos ? spellId : spellId.substr(0, mark);
}

Spell ElementNamed(std::string_view name) {
  return engine::ParseEnum<Spell>(engine::Trim(name), true).value_or(Spell());
}

// For "Fire_10C" the last mark is at 4, the digits are "10" and the letter fits, so the alias is
// "Fire_10a". aliasSpellId is cleared first: it is empty after a false result, and spellId must
// not be a view into it.
bool TryBuildLegacyDefenseAliasId(std::string_view spellId, std::string& aliasSpellId) {
  aliasSpellId.clear();
  spellId = engine::Trim(spellId);
  std::size_t mark = spellId.rfind('_');
  if (mark == 0 || mark == spellId.npos || spellId.size() < mark + 3) return false;
  std::string_view digits = spellId.substr(mark + 1, spellId.size() - mark - 2);
  if (digits.find_first_not_of("0123456789") != digits.npos) return false;
  if (std::string_view("bBcC").find(spellId.back()) == std::string_view::npos) return false;
  aliasSpellId = spellId;
  aliasSpellId.back() = 'a';
  return true;
}

std::string_view ConfigSpellRecord::Element() const {
  return ElementOfSpellId(SpellId);
}

void ConfigSpell::RebuildIndex() {
  RebuildIndexByField("SpellId");
  RebuildIndexByField("Rarity", true);
  _recordsBySpellId.Clear();
  _recordsByRarity.clear();
  // The rows have to be writable here, because blank WeaponIds are filled in and the rarity lists
  // hold plain void pointers. If an id comes twice, the later row wins the lookup by id, while
  // both rows stay in the rarity lists.
  for (ConfigSpellRecord& record : OwnRecords()) {
    if (record.SpellId.empty()) continue;
    if (record.WeaponId.empty()) record.WeaponId = record.SpellId;
    _recordsBySpellId.Set(record.SpellId, &record);
    _recordsByRarity[record.Rarity].push_back(&record);
  }
}

Orvo::RecordList<const ConfigSpellRecord> ConfigSpell::GetByRarity(VelmoraRarity rarity) const {
  auto found = _recordsByRarity.find(rarity);
  if (found == _recordsByRarity.end()) return GetRecordsByIndex("Rarity", rarity);
  return Orvo::RecordList<const ConfigSpellRecord>(found->second);
}

void ConfigAttackSpellWeapon::RebuildIndex() {
  RebuildIndexByField("SpellId");
  _recordsBySpellId.clear();
  for (const ConfigAttackSpellWeaponRecord& record : Records()) {
    if (!record.SpellId.empty()) _recordsBySpellId[record.SpellId] = &record;
  }
}

const ConfigAttackSpellWeaponRecord* ConfigAttackSpellWeapon::Get(std::string_view spellId) const {
  // There is no trimming and no alias here, unlike in ConfigSpell::Get: Fire_3b doesn't find the
  // row of Fire_3a.
  auto found = _recordsBySpellId.find(spellId);
  return found == _recordsBySpellId.end() ? nullptr : found->second;
}

double ConfigDefenseSpellEffectRecord::ShieldPercent() const {
  // Above 1 the value is read as a percentage, otherwise as a fraction: 20 gives 0.2, 0.2 stays,
  // and 1 is a full 100 %, so one percent has to be written 0.01. Negative values give 0.
  return ShieldValue > 1 ? ShieldValue * 0.01 : std::max(ShieldValue, 0.0);
}

std::string_view ConfigDefenseSpellEffectRecord::Element() const {
  return ElementOfSpellId(engine::Trim(SpellId));
}

void ConfigDefenseSpellEffect::RebuildIndex() {
  RebuildIndexByField("SpellId");
  _recordsBySpellId.Clear();
  _recordsByElement.clear();
  for (const ConfigDefenseSpellEffectRecord& record : Records()) {
    if (record.SpellId.empty()) continue;
    _recordsBySpellId.Set(record.SpellId, &record);
    // Later rows replace earlier ones, so the order of the table decides which row stands in for
    // an element.
    _recordsByElement[std::string(record.Element())] = &record;
  }
}

const ConfigDefenseSpellEffectRecord* ConfigDefenseSpellEffect::Get(std::string_view spellId,
                                                                    std::string_view fallbackElement) const {
  // With only the rows Fire_1a and Fire_2a, Fire_9b finds neither itself nor Fire_9a; the fallback
  // "Fire" then gives Fire_2a.
  if (const ConfigDefenseSpellEffectRecord* record = _recordsBySpellId.Find(spellId)) return record;
  auto found = _recordsByElement.find(engine::Trim(fallbackElement));
  return found == _recordsByElement.end() ? nullptr : found->second;
}

void ConfigRarityStat::RebuildIndex() {
  RebuildIndexByField("Rarity");
}

const ConfigRarityStatRecord* ConfigRarityStat::Get(VelmoraRarity rarity) const {
  return GetRecordByIndex("Rarity", rarity);
}

bool ConfigRarityStat::ValidateStrictRarityOrder() const {
  for (int rarity = 2; rarity <= 10; ++rarity) {
    const ConfigRarityStatRecord* lower = Get(static_cast<VelmoraRarity>(rarity - 1));
    const ConfigRarityStatRecord* upper = Get(static_cast<VelmoraRarity>(rarity));
    if (!lower || !upper) return false;
    // Level 1 already has the base, so there is one step fewer than levels: base 100, 10 per level
    // and 11 levels make 200, and the next rarity must start above that, as equal fails.
    int levels = std::max(1, lower->MaxLevel) - 1;
    if (upper->BaseHp <= lower->BaseHp + lower->HpPerLevel * levels) return false;
    if (upper->BaseAttack <= lower->BaseAttack + lower->AttackPerLevel * levels) return false;
  }
  return true;
}

void ConfigSpellSubStatCount::RebuildIndex() {
  RebuildIndexByField("Rarity");
}

const ConfigSpellSubStatCountRecord* ConfigSpellSubStatCount::Get(VelmoraRarity rarity) const {
  return GetRecordsByIndex("Rarity", rarity).Last();
}

void ConfigSpellSubStatValue::RebuildIndex() {
  RebuildIndexByField("Type");
}

const ConfigSpellSubStatValueRecord* ConfigSpellSubStatValue::Get(SpellSubStatType type) const {
  return GetRecordsByIndex("Type", type).Last();
}

std::string_view ConfigFirstCraftSpellRecord::GetPreferredElement() const {
  return engine::Trim(Element);
}

VelmoraRarity ConfigFirstCraftSpellRecord::GetNormalizedRarity() const {
  // Numbers outside the enum move to its nearer end, so callers get a rarity that exists.
  return std::clamp(Rarity, VelmoraRarity::Common, VelmoraRarity::Divine);
}

void ConfigFirstCraftSpell::RebuildIndex() {
  RebuildIndexByField("CraftIndex");
}

const ConfigFirstCraftSpellRecord* ConfigFirstCraftSpell::Get(int craftIndex) const {
  return GetRecordByIndex("CraftIndex", craftIndex);
}

bool ConfigProbabilityLevelRecord::HasReward() const {
  return !engine::IsBlank(RewardSpellId);
}

std::string ConfigProbabilityLevelRecord::GetRewardSpellId() const {
  return std::string(engine::Trim(RewardSpellId));
}

int ConfigProbabilityLevelRecord::GetRewardLevel() const {
  // A level left at its default of 0 counts as 1.
  return std::max(1, RewardLevel);
}

const std::vector<int>& ConfigProbabilityLevelRecord::ParseWeights() const {
  static const std::vector<int> none;
  if (RarityWeights.empty()) return none;
  if (_cachedWeightsSource != RarityWeights) {
    _cachedWeights.clear();
    for (std::string_view part : engine::Split(RarityWeights, ';')) {
      // An unreadable part becomes 0 and isn't skipped, because the place in the list stands for
      // the rarity: "70;x;5" must keep the 5 for rarity 3.
      _cachedWeights.push_back(engine::ParseInt(part).value_or(0));
    }
    _cachedWeightsSource = RarityWeights;
  }
  return _cachedWeights;
}

void ConfigProbabilityLevel::RebuildIndex() {
  RebuildIndexByField("Level");
}

float ConfigProbabilityLevelRecord::ChanceOf(VelmoraRarity rarity) const {
  const std::vector<int>& weights = ParseWeights();
  double total = 0;
  for (int weight : weights) total += std::max(weight, 0);
  // Rarity 0 wraps round to a huge index, which the check below rejects along with rarities that
  // have no weight. For "70;25;5" rarity 2 has index 1 and gets 25 * 100 / 100 = 25 percent.
  // Negative weights count as 0 in both the total and the share.
  const auto index = static_cast<size_t>(rarity) - 1;
  if (total < 1 || index >= weights.size()) return 0;
  return static_cast<float>(std::max(weights[index], 0) * 100.0 / total);
}

// Walks down from the highest rarity to the first with a chance. If none has one, it ends at
// Common.
VelmoraRarity ConfigProbabilityLevelRecord::Rarest() const {
  auto rarity = static_cast<VelmoraRarity>(RarityCount);
  while (rarity > VelmoraRarity::Common && ChanceOf(rarity) <= 0)
    rarity = static_cast<VelmoraRarity>(static_cast<int>(rarity) - 1);
  return rarity;
}

const ConfigProbabilityLevelRecord* ConfigProbabilityLevel::Get(int level) const {
  return GetRecordByIndex("Level", level);
}

int ConfigProbabilityLevel::GetMaxLevel() const {
  int highest = 1;
  for (const ConfigProbabilityLevelRecord& record : Records()) highest = std::max(highest, record.Level);
  return highest;
}

// One in how many crafts, in round numbers; 0 for hardly any.
static int RoundOneIn(float percent) {
  int reached = 0;
  // The numbers fall, so the last one that passes is the smallest: 3 percent passes at 40 (120)
  // but not at 30 (90), which gives 40. Below 0.1 percent none passes and the result stays 0.
  for (int crafts : {1000, 500, 300, 200, 150, 100, 70, 50, 40, 30, 20, 15, 10, 8, 6, 5, 4})
    if (percent * static_cast<float>(crafts) >= 100) reached = crafts;
  return reached;
}

BookStep ConfigProbabilityLevel::GetNextStep(int level, VelmoraRarity least) const {
  constexpr float UsualPercent = 30;  // nobody waits for more of a rarity that is so common
  const ConfigProbabilityLevelRecord *now = Get(level), *next = Get(level + 1);
  // Compares neighbouring levels pair by pair. exchange moves both on by one, and the walk ends at
  // the first level number without a row, even if higher ones follow.
  for (; now && next; now = std::exchange(next, Get(next->Level + 1))) {
    if (next->Rarest() > now->Rarest()) return {next, next->Rarest()};
    for (int i = static_cast<int>(next->Rarest()); i >= static_cast<int>(least); --i) {
      const auto rarity = static_cast<VelmoraRarity>(i);
      const float before = now->ChanceOf(rarity), chance = next->ChanceOf(rarity);
      // This ends the search within this pair of levels, so commoner rarities further down aren't
      // looked at either.
      if (chance >= UsualPercent) break;
      // A rise counts only if the rounded number changes: from 2.6 to 3 percent both are 40 and it
      // is passed over, while from 3 to 3.5 percent 40 becomes 30 and is returned.
      if (chance > before && RoundOneIn(chance) != RoundOneIn(before))
        return {next, rarity, RoundOneIn(chance)};
    }
  }
  return {};
}

}  // namespace Quillora
