/*
 * Checks the spell tables and the spell book, adding a finding for each broken rule and going on,
 * so one run can name several. CheckSpells covers the spells, their rarities and extra stats,
 * CheckSpellEffects what they do in battle, and CheckSpellBook the drawing levels and the first
 * crafts. They read the tables held by the config manager, which must be loaded before. Fail takes
 * the record itself, since its address leads to table and line; Miss serves where there is no
 * record to point to.
 */
#include <cmath>

#include "DataCheck.h"
#include "engine/base/Text.h"
#include "game/Runtime/Config/BattleTables.h"
#include "game/Runtime/Config/ItemTables.h"
#include "game/Runtime/Config/SpellTables.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"
#include "game/Runtime/Data/VelmoraDefine.h"

// What can be wrong with spells and the spell book.

namespace Quillora {

using Tables = VelmoraConfigManager;
using engine::EnumName;

namespace {

// Both ends belong to it; NaN fails the comparisons and so counts as no fraction.
bool IsFraction(double value) {
  return value >= 0 && value <= 1;
}

// Reads the digits between the last underscore and the one closing character. In "Fire_2a" the
// mark is at 4 and the length 7, so one character from 5 on gives 2; "Fire_10a" gives 10. An id
// too short for a digit and a closing character gives 0.
int RarityInId(std::string_view spellId) {
  std::size_t mark = spellId.rfind('_');
  if (mark == spellId.npos || spellId.size() < mark + 3) return 0;
  return engine::ParseInt(spellId.substr(mark + 1, spellId.size() - mark - 2)).value_or(0);
}

}  // namespace

void DataCheck::CheckSpells() {
  for (const ConfigSpellRecord& spell : Tables::Spell->Records()) {
    std::optional<Spell> element = engine::ParseEnum<Spell>(spell.Element());
    if (!element) Fail(&spell, "SpellId", "{} begins with no element", spell.SpellId);
    if (RarityInId(spell.SpellId) != static_cast<int>(spell.Rarity)) {
      Fail(&spell, "Rarity", "{} isn't {}", spell.SpellId, EnumName(spell.Rarity));
    }
    // Only these fire; the others only have effects.
    SpellType type = element <= Spell::Wind ? SpellType::Attack : SpellType::Defense;
    // An unknown element leaves the optional empty, which compares below every value, so such a
    // spell is expected to be an attack.
    if (spell.SpellType != type)
      Fail(&spell, "SpellType", "{} spells are {}", spell.Element(), EnumName(type));
    if (spell.SellGold < 0) Fail(&spell, "SellGold", "is below 0");
    // The lookup by id must lead back to this very row. Of two rows with one id it can reach just
    // one, and the other is reported.
    if (Tables::Spell->Get(spell.SpellId) != &spell) Fail(&spell, "SpellId", "{} comes again", spell.SpellId);
    CheckName(spell.SpellId);
    const ConfigNameAndDescriptionRecord* text = Tables::NameAndDescription->Get(spell.SpellId + "_desc");
    if (!text || text->Description.empty()) {
      Miss("QL_ConfigNameAndDescription", "{}_desc has no description", spell.SpellId);
    }
  }
  // The last rarity that has stats. A new one must beat it at its highest level, which lies
  // MaxLevel - 1 steps above the base: with 10 HP, 1 per level and 30 levels that is 10 + 29 = 39,
  // so 39 is reported and 40 passes.
  const ConfigRarityStatRecord* lower = nullptr;
  for (VelmoraRarity rarity : MembersOf<VelmoraRarity>()) {
    std::string name = EnumName(rarity);
    const ConfigRarityStatRecord* stat = Tables::RarityStat->Get(rarity);
    if (!stat) Miss("QL_ConfigRarityStat", "{} is missing", name);
    // Leaves lower as it was, so the next rarity is measured against the last one found.
    if (!stat) continue;
    if (stat->MaxLevel < 1 || stat->MaxLevel > VelmoraDefine::SpellLevelMax)
      Fail(stat, "MaxLevel", "isn't 1 to 100");
    if (lower && stat->BaseHp <= lower->BaseHp + lower->HpPerLevel * (lower->MaxLevel - 1)) {
      Fail(stat, "BaseHp", "{} is no stronger than the highest level below", name);
    }
    if (lower && stat->BaseAttack <= lower->BaseAttack + lower->AttackPerLevel * (lower->MaxLevel - 1)) {
      Fail(stat, "BaseAttack", "{} is no stronger than the highest level below", name);
    }
    lower = stat;
    const ConfigSpellSubStatCountRecord* count = Tables::SpellSubStatCount->Get(rarity);
    if (!count) Miss("QL_ConfigSpellSubStatCount", "{} is missing", name);
    if (count && !(0 <= count->MinCount && count->MinCount <= count->MaxCount && count->MaxCount <= 4)) {
      Fail(count, "MaxCount", "spell cards show 0 to 4 extra stats");
    }
  }
  for (SpellSubStatType type : MembersOf<SpellSubStatType>()) {
    const ConfigSpellSubStatValueRecord* range = Tables::SpellSubStatValue->Get(type);
    if (!range) Miss("QL_ConfigSpellSubStatValue", "{} is missing", EnumName(type));
    if (range &&
        !(IsFraction(range->MinValue) && IsFraction(range->MaxValue) && range->MinValue <= range->MaxValue)) {
      Fail(range, "MaxValue", "must be a range of fractions: 0.05 is 5 %");
    }
  }
}

void DataCheck::CheckSpellEffects() {
  for (const ConfigAttackSpellWeaponRecord& weapon : Tables::AttackSpellWeapon->Records()) {
    const ConfigSpellRecord* spell = Tables::Spell->Get(weapon.SpellId);
    if (!spell || spell->SpellType != SpellType::Attack)
      Fail(&weapon, "SpellId", "{} is no attack spell", weapon.SpellId);
  }
  for (const ConfigDefenseSpellEffectRecord& effect : Tables::DefenseSpellEffect->Records()) {
    const ConfigSpellRecord* spell = Tables::Spell->Get(effect.SpellId);
    if (!spell || spell->SpellType != SpellType::Defense)
      Fail(&effect, "SpellId", "{} is no defence spell", effect.SpellId);
    if (effect.ActiveSeconds <= 0) Fail(&effect, "ActiveSeconds", "the spell would do nothing");
    if (effect.CooldownSeconds < 0) Fail(&effect, "CooldownSeconds", "is below 0");
    // Each element lives by one column. An element outside these four gets an empty column and 0
    // from the map, so its row is reported as well.
    std::map<std::string_view, std::pair<std::string_view, double>> worth = {
        {"Earth", {"ShieldValue", effect.ShieldValue}},
        {"Arcane", {"AttackAddPercent", effect.AttackAddPercent}},
        {"Light", {"HPRecoveryMaxHPPercent", effect.HPRecoveryMaxHPPercent}},
        {"Dark", {"TakeDamageAddPercent", effect.TakeDamageAddPercent}}};
    auto [column, value] = worth[effect.Element()];
    if (value <= 0 || value > 1) Fail(&effect, column, "{} must be a fraction above 0", value);
    if (effect.Element() == "Dark" && effect.DebuffTargetCount < 1)
      Fail(&effect, "DebuffTargetCount", "nobody is cursed");
  }
  // The other direction: a defence spell must have its effect row, as the loop above sees just the
  // rows that exist.
  for (const ConfigSpellRecord& spell : Tables::Spell->Records()) {
    if (spell.SpellType == SpellType::Defense && !Tables::DefenseSpellEffect->Get(spell.SpellId)) {
      Miss("QL_ConfigDefenseSpellEffect", "{} is missing", spell.SpellId);
    }
  }
}

void DataCheck::CheckSpellBook() {
  int highest = Tables::ProbabilityLevel->GetMaxLevel();
  for (int number = 1; number <= highest; ++number) {
    const ConfigProbabilityLevelRecord* level = Tables::ProbabilityLevel->Get(number);
    if (!level) Miss("QL_ConfigProbabilityLevel", "level {} is missing", number);
    if (!level) continue;
    // The position of a weight is its rarity: the first belongs to rarity 1, the tenth to 10.
    int sum = 0, rarity = 0;
    auto rarest = VelmoraRarity::Common;
    for (int weight : level->ParseWeights()) {
      ++rarity;
      if (weight < 0) Fail(level, "RarityWeights", "{} is below 0", weight);
      // A negative weight counts as 0, lest it cancel others: 5 and -5 sum up to 5.
      sum += std::max(0, weight);
      if (weight > 0) rarest = static_cast<VelmoraRarity>(rarity);
      if (weight > 0 && Tables::Spell->GetByRarity(static_cast<VelmoraRarity>(rarity)).IsEmpty()) {
        Fail(level, "RarityWeights", "draws rarity {}, which has no spells", rarity);
      }
    }
    if (sum <= 0 || rarity != 10) Fail(level, "RarityWeights", "needs ten weights, not all 0");
    // Where no level comes before, neither this comparison nor the loop below finds anything to
    // report.
    const ConfigProbabilityLevelRecord* before = Tables::ProbabilityLevel->Get(number - 1);
    if (before && level->ChanceOf(rarest) <= before->ChanceOf(rarest))
      Fail(level, "RarityWeights", "has no more of the rarest spells than the level before");
    const std::vector<int> weights = level->ParseWeights();
    // With the weights 10;60;30 and zeros after them, the usual rarity is 2, so 3 and above may
    // not lose chance against the level before, while 1 and 2 may. On a tie the first of the
    // highest counts.
    const auto usual = static_cast<int>(std::ranges::max_element(weights) - weights.begin()) + 1;
    for (int rarer = usual + 1; before && rarer <= RarityCount; ++rarer) {
      const auto wished = static_cast<VelmoraRarity>(rarer);
      if (level->ChanceOf(wished) < before->ChanceOf(wished))
        Fail(level, "RarityWeights", "makes {} rarer, which others paid for", EnumName(wished));
    }
    // Until Divine has a chance of 25, the next step must come soon: at level 7 one at level 12
    // will do, one at 13 won't.
    const BookStep step = Tables::ProbabilityLevel->GetNextStep(number);
    if (level->ChanceOf(VelmoraRarity::Divine) < 25 && (!step.Level || step.Level->Level > number + 5))
      Fail(level, "RarityWeights", "has nothing to look forward to within five levels");
    if (level->UpgradeGoldCost < 0) Fail(level, "UpgradeGoldCost", "is below 0");
    if (level->UpgradeSeconds < 0) Fail(level, "UpgradeSeconds", "is below 0");
    if (level->AutoCraftBatchCount < 1) Fail(level, "AutoCraftBatchCount", "is below 1");
    if (level->HasReward() && number > 30) Fail(level, "RewardSpellId", "rewards end with level 30");
    if (level->HasReward() && !Tables::Spell->Get(level->RewardSpellId)) {
      Fail(level, "RewardSpellId", "there is no spell {}", level->RewardSpellId);
    }
  }
  // Its size is also the number of the current craft. A repeated element doesn't make it grow:
  // Fire, Ice, Fire with the indexes 1, 2, 3 has size 2 at the third row, which is then reported
  // for its element and its index.
  std::set<std::string> elements;
  for (const ConfigFirstCraftSpellRecord& craft : Tables::FirstCraftSpell->Records()) {
    std::string id = fmt::format("{}_{}a", craft.Element, static_cast<int>(craft.Rarity));
    if (!Tables::Spell->Get(id)) Fail(&craft, "Element", "there is no spell {}", id);
    if (!elements.insert(craft.Element).second)
      Fail(&craft, "Element", "{} comes again and would ask to sell", craft.Element);
    if (craft.CraftIndex != static_cast<int>(elements.size()))
      Fail(&craft, "CraftIndex", "crafts count from 1");
    if (craft.MinLevel < 1 || craft.MaxLevel < craft.MinLevel)
      Fail(&craft, "MaxLevel", "is no range of levels");
  }
}

}  // namespace Quillora
