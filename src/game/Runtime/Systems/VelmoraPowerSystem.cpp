/*
 * Estimates how much damage a set of spells and pets deals and endures, and turns both into one
 * number on a logarithmic scale. Measure merges the pets' percentages into the bonuses of the
 * spells, averages the defence spells into DefenseSkills and passes these to CalculateDamageOutput
 * and CalculateEffectiveHp. Power then compares the weighted product of the two results with the
 * same product for the character defaults. Those defaults are read again at each call of Power, so
 * two strengths compare well only under the same defaults.
 */
#include "game/Runtime/Systems/VelmoraPowerSystem.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Text.h"
#include "frameworks/core/Utils/Format.h"
#include "game/Runtime/Battle/SpellLoadout.h"
#include "game/Runtime/Battle/Stage/BattlePets.h"
#include "game/Runtime/Battle/VelmoraDefenseSpellEffectSystem.h"
#include "game/Runtime/Config/BattleTables.h"
#include "game/Runtime/Config/SpellTables.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"

namespace Quillora {

namespace {

using Defaults = VelmoraCharacterDefaultsSnapshot;
using Item = std::shared_ptr<VelmoraItem>;

constexpr double POWER_DISPLAY_RANGE = 1000;
constexpr double POWER_LOG_GAIN = 7;
// The weights are exponents that add up to 1, so doubling both sides doubles the raw power.
// Doubling damage alone gives about 1.54 times as much, defence alone about 1.30 times.
constexpr double OFFENSE_WEIGHT = 0.62, DEFENSE_WEIGHT = 0.38;
// How much each of these counts beside hit points and damage.
constexpr double BLOCK_SURVIVABILITY_WEIGHT = 0.75;
constexpr double HP_RECOVERY_WEIGHT = 0.45;
constexpr double LIFE_STEAL_WEIGHT = 0.85;
constexpr double HEAL_BONUS_WEIGHT = 0.35;
constexpr float RANGE_WEIGHT = 0.05f;
constexpr float PENETRATION_WEIGHT = 0.1f;
constexpr double DARK_DEBUFF_COVERAGE_PER_TARGET = 0.22;
constexpr float MIN_ATTACK_SPEED = 0.01f;
constexpr float MIN_THROUGHPUT = 0.05f;
// The floor for damage and defence keeps the powers, ratios and logarithms below away from zero.
constexpr double MIN_COMPONENT = 1;
constexpr double MIN_MULTIPLIER = 0.1, MIN_TAKE_DAMAGE = 0.25;

double NotNegative(double value) {
  return std::max(value, 0.0);
}

// Attacks a second, one after the other and with the pauses for reloading.
float ApplyReloadEfficiency(float attackSpeed, int maxReloadCount, float reloadTime) {
  // Without a magazine or a reload time there are no pauses, and the speed stays as it is.
  if (attackSpeed <= 0 || maxReloadCount <= 0 || reloadTime <= 0) return attackSpeed;
  float firing = static_cast<float>(maxReloadCount) / attackSpeed;
  // At 2 attacks a second, 10 shots take 5 seconds; with 5 seconds of reloading, that leaves 1
  // attack a second.
  return attackSpeed * firing / (firing + reloadTime);
}

float RangeFactor(float range) {
  // Range up to 1 adds nothing, and each unit beyond it adds 5%: range 5 gives 1.2.
  return 1 + RANGE_WEIGHT * std::max(range - 1, 0.0f);
}

// Shared by the baseline and by a wizard without attack spells, so that the two agree and bare
// power comes out as 0.
double CalculateDefaultThroughput(const Defaults& defaults) {
  float speed = ApplyReloadEfficiency(std::max(defaults.WeaponAttackSpeed, MIN_ATTACK_SPEED),
                                      defaults.WeaponMaxReloadCount, defaults.WeaponReloadTime);
  return std::max(speed, MIN_THROUGHPUT) * RangeFactor(defaults.WeaponAttackRange);
}

double CalculateSpellThroughput(VelmoraItem& spell, const Defaults& defaults, const PetStatBonus& petBonus,
                                const TD::UnitStatBonus& unitBonus) {
  // A local copy, so that the values filled in below don't end up in the config table.
  ConfigAttackSpellWeaponRecord weapon;
  const auto& table = VelmoraConfigManager::AttackSpellWeapon;
  if (const auto* row = table ? table->Get(spell.SpellId) : nullptr) weapon = *row;
  if (weapon.AttackSpeed <= 0) weapon.AttackSpeed = defaults.WeaponAttackSpeed;
  if (weapon.AttackRange <= 0) weapon.AttackRange = defaults.WeaponAttackRange;
  // For speed and range, 0 already means the default. Here 0 is a value of its own, meaning no
  // pauses for reloading, and only a negative number asks for the default.
  if (weapon.MaxReloadCount < 0) weapon.MaxReloadCount = defaults.WeaponMaxReloadCount;
  if (weapon.ReloadTime < 0) weapon.ReloadTime = defaults.WeaponReloadTime;
  int projectiles = std::max(weapon.ProjectileNumber, 1), penetration = std::max(weapon.Penetration, 0);

  TD::WeaponBonus bonus = VelmoraSpellBonusBuilder::BuildWeaponBonus(spell);
  bonus.Merge(petBonus.ToWeaponBonus(spell.GetElement()));
  float speed = bonus.AttackSpeedAddValue + weapon.AttackSpeed * (1 + bonus.AttackSpeedAddPercent);
  speed = ApplyReloadEfficiency(std::max(speed, MIN_ATTACK_SPEED), weapon.MaxReloadCount, weapon.ReloadTime);
  // The expected number of casts: a chance of 0.3 for 2 repeats gives 1.6.
  double castFactor = 1 + engine::Clamp01(bonus.DoubleCastChance) *
                              static_cast<float>(std::max(bonus.DoubleCastRepeatCount, 0));
  // Holds what depends on this spell and its element. The wizard's general AttackAddPercent is
  // left to CalculateDamageOutput, which applies it once to the attack.
  double attackFactor =
      1 + bonus.AttackAddPercent + unitBonus.DctDamageElementAddPercent.Get(engine::Trim(spell.GetElement()));
  return std::max(attackFactor, MIN_MULTIPLIER) * castFactor *
         (1 + PENETRATION_WEIGHT * static_cast<float>(penetration)) * RangeFactor(weapon.AttackRange) *
         std::max(speed, MIN_THROUGHPUT) * projectiles;
}

// What defence spells do on average, over their whole cycle.
struct DefenseSkills {
  double ShieldPercent = 0;
  double AttackPercent = 0;
  double HpRecoveryPercent = 0;
  double EnemyTakeDamagePercent = 0;

  void Add(Spell element, const ConfigDefenseSpellEffectRecord& effect);
};

double CalculateExpectedUptime(double cooldownSeconds, double activeSeconds) {
  double active = NotNegative(activeSeconds), whole = NotNegative(cooldownSeconds) + active;
  // The share of time in which the effect is on: 8 active seconds after 12 of cooldown give 0.4.
  // If both are zero, the result is 0 instead of a division by zero.
  return whole > 0 ? active / whole : 0;
}

void DefenseSkills::Add(Spell element, const ConfigDefenseSpellEffectRecord& effect) {
  double uptime = CalculateExpectedUptime(effect.CooldownSeconds, effect.ActiveSeconds);
  // Three targets give 0.66; from five on, the debuff counts in full.
  double coverage = std::clamp(DARK_DEBUFF_COVERAGE_PER_TARGET * effect.DebuffTargetCount, 0.0, 1.0);
  switch (element) {
    case Spell::Earth:
      ShieldPercent += uptime * effect.ShieldPercent();
      break;
    case Spell::Arcane:
      AttackPercent += uptime * NotNegative(effect.AttackAddPercent);
      break;
    case Spell::Light:
      HpRecoveryPercent += uptime * NotNegative(effect.HPRecoveryMaxHPPercent);
      break;
    case Spell::Dark:
      EnemyTakeDamagePercent += uptime * NotNegative(effect.TakeDamageAddPercent) * coverage;
      break;
    // Other elements add nothing to these averages.
    default:
      break;
  }
}

DefenseSkills AccumulateDefenseSkillContributions(const VelmoraItems& spells) {
  DefenseSkills skills;
  const auto& table = VelmoraConfigManager::DefenseSpellEffect;
  // Without the table, or without a row for a spell, the skills stay at zero, and the spell still
  // counts through its plain attack and hit point bonuses.
  if (!table) return skills;
  for (const Item& spell : VelmoraDefenseSpellEffectSystem::PickBestByElement(spells)) {
    std::string_view element = spell->GetElement();
    const ConfigDefenseSpellEffectRecord* effect = table->Get(spell->SpellId, element);
    if (effect) skills.Add(ElementNamed(element), *effect);
  }
  return skills;
}

double CalculateRawPower(double dps, double ehp) {
  return std::pow(std::max(dps, MIN_COMPONENT), OFFENSE_WEIGHT) *
         std::pow(std::max(ehp, MIN_COMPONENT), DEFENSE_WEIGHT);
}

double CalculateBaselineRawPower(const Defaults& defaults) {
  // Must follow the same formula as CalculateDamageOutput without bonuses; if they drift apart,
  // the bare wizard no longer has power 0.
  double critFactor = 1 + NotNegative(defaults.CritDamage) * engine::Clamp01(defaults.CritRate);
  return CalculateRawPower(
      std::max(defaults.Attack, MIN_COMPONENT) * CalculateDefaultThroughput(defaults) * critFactor,
      defaults.MaxHp);
}

double CalculateDamageOutput(const VelmoraItems& spells, const Defaults& defaults, const PetStatBonus& pets,
                             const TD::UnitStatBonus& bonus, const DefenseSkills& skills) {
  double attack = defaults.Attack + NotNegative(pets.AttackAddValue), throughput = 0;
  for (const Item& spell : spells) {
    if (!spell) continue;
    attack += NotNegative(spell->GetAttackBonus());
    if (spell->GetIsAttackSpell()) throughput += CalculateSpellThroughput(*spell, defaults, pets, bonus);
  }
  // Each attack spell contributes more than zero, so a sum of 0 means that there is none, and the
  // default weapon stands in.
  if (throughput == 0) throughput = CalculateDefaultThroughput(defaults);
  // Percentages from skills and bonuses are added before they multiply: 0.2 and 0.3 make 1.5, not
  // 1.56.
  attack = (attack + NotNegative(bonus.AttackAddValue)) *
           std::max(1 + skills.AttackPercent + bonus.AttackAddPercent, MIN_MULTIPLIER);
  // The percentage scales the wizard's own rate, and the flat value comes on top: 0.1 with +50%
  // and +0.05 gives 0.2. The result is kept between 0 and 1.
  float critRate =
      engine::Clamp01((1 + bonus.CritRateAddPercent) * defaults.CritRate + bonus.CritRateAddValue);
  float critDamage = (1 + bonus.CritDamageAddPercent) * defaults.CritDamage + bonus.CritDamageAddValue;
  return (1 + skills.EnemyTakeDamagePercent) * throughput * std::max(attack, MIN_COMPONENT) *
         (1 + NotNegative(critDamage) * critRate);
}

double CalculateEffectiveHp(const VelmoraItems& spells, const Defaults& defaults, const PetStatBonus& pets,
                            const TD::UnitStatBonus& bonus, const DefenseSkills& skills) {
  double baseHp = defaults.MaxHp + NotNegative(pets.HPAddValue) + NotNegative(bonus.HPAddValue);
  for (const Item& spell : spells) {
    if (spell) baseHp += NotNegative(spell->GetHpBonus());
  }
  double hp = baseHp * std::max(1.0 + bonus.HPAddPercent, MIN_MULTIPLIER);
  // Percentage shields are taken from the hit points before HPAddPercent. With 1000 hit points,
  // +20% and a 10% shield, that makes 1200 + 100 = 1300.
  double shield = NotNegative(bonus.HPShield) +
                  (NotNegative(pets.ShieldAddPercent) + skills.ShieldPercent) * NotNegative(baseHp);
  double blockFactor = 1 + BLOCK_SURVIVABILITY_WEIGHT * engine::Clamp01(bonus.BlockRateAddValue);
  // The three ways to heal are added up, not multiplied: 0.2 recovery and 0.1 life steal give 1 +
  // 0.09 + 0.085 = 1.175.
  double sustain = 1 +
                   HP_RECOVERY_WEIGHT * NotNegative(bonus.HPRecoveryAddPercent + skills.HpRecoveryPercent) +
                   LIFE_STEAL_WEIGHT * NotNegative(bonus.LifeStealPercentAddValue) +
                   HEAL_BONUS_WEIGHT * NotNegative(bonus.HealAddPercent);
  // Taking less damage divides by a smaller number: -50% doubles the result, and the floor of 0.25
  // limits the gain to four times.
  return blockFactor * std::max(hp + shield, MIN_COMPONENT) /
         std::max(1.0 + bonus.TakeDamageAddPercent, MIN_TAKE_DAMAGE) * sustain;
}

}  // namespace

int VelmoraStrength::Power() const {
  double ratio = CalculateRawPower(Damage, Defense) /
                 CalculateBaselineRawPower(VelmoraCharacterDefaultsRuntime::Current());
  // A ratio of 1 gives 0, 2 gives about 903 and 4 about 1342. Below 1 the logarithm is taken of 1,
  // so a weaker wizard also has 0.
  double score = POWER_DISPLAY_RANGE * std::log10(POWER_LOG_GAIN * NotNegative(ratio - 1) + 1);
  return std::max(engine::ToInt32(engine::RoundEven(score)), 0);
}

bool VelmoraStrength::IsFeltAfter(const VelmoraStrength& before) const {
  constexpr double GainThatIsFelt = 1.02;
  // One side is enough, whatever the other loses: damage from 100 to 103 is felt even if defence
  // falls. Measure returns at least 1 for both, which keeps the divisors above zero.
  return std::max(Damage / before.Damage, Defense / before.Defense) >= GainThatIsFelt;
}

std::vector<std::string> VelmoraStrength::ChangesSince(const VelmoraStrength& before) const {
  struct Change {
    const char* Of;
    double Percent, Weight;
    std::string Text() const {
      const double size = std::fabs(Percent);
      // The size is written without its sign, which is put before it. Below 10 it has up to one
      // decimal, from 10 on none.
      return Orvo::Format(size < 10 ? "{0} {1}{2:0.#}%" : "{0} {1}{2:0}%", Of, Percent < 0 ? "-" : "+", size);
    }
  };
  auto changeOf = [](const char* what, double ratio, double weight) {
    // The weighted logarithm is the part that this side has in the change of raw power, which
    // makes the two comparable. Damage +10% weighs 0.059 and defence +15% only 0.053, so damage
    // comes first.
    return Change{what, 100 * ratio - 100, weight * std::log(ratio)};
  };
  Change first = changeOf("damage", Damage / before.Damage, OFFENSE_WEIGHT),
         second = changeOf("defense", Defense / before.Defense, DEFENSE_WEIGHT);
  // If power rose or stayed equal, the bigger gain leads; if it fell, the bigger loss. With damage
  // -2% and defence +12%, power rises, so the two are swapped and defence is named first.
  if (Power() >= before.Power() ? second.Weight > first.Weight : second.Weight < first.Weight)
    std::swap(first, second);
  if (std::fabs(first.Percent) < 0.1) return {};
  // The second change is told only if it goes the other way and is at least 1%. One in the same
  // direction is left out.
  const bool isMixed = first.Percent * second.Percent < 0 && std::fabs(second.Percent) >= 1;
  return isMixed ? std::vector{first.Text(), second.Text()} : std::vector{first.Text()};
}

VelmoraStrength VelmoraPowerSystem::Measure(const VelmoraItems& spells,
                                            const std::vector<std::shared_ptr<PetData>>& equippedPets) {
  Defaults defaults = VelmoraCharacterDefaultsRuntime::Current();
  PetStatBonus pets = PetStatBonus::Build(equippedPets);
  TD::UnitStatBonus bonus = VelmoraSpellBonusBuilder::BuildUnitStatBonus(spells);
  // The pets' flat bonuses and shield are counted apart.
  bonus.AttackAddPercent += pets.DamageAddPercent;
  bonus.HPAddPercent += pets.HPAddPercent;
  bonus.HealAddPercent += pets.HealAddPercent;
  bonus.CritRateAddValue += pets.CritRateAddValue;
  bonus.CritDamageAddValue += pets.CritDamageAddValue;
  bonus.BlockRateAddValue += pets.BlockRateAddValue;

  // The percentages must be merged by now, since both calculations read them from bonus. They take
  // the pets' flat attack, hit points and shield from pets, so merging those as well would count
  // them twice.
  DefenseSkills skills = AccumulateDefenseSkillContributions(spells);
  return {std::max(CalculateDamageOutput(spells, defaults, pets, bonus, skills), MIN_COMPONENT),
          std::max(CalculateEffectiveHp(spells, defaults, pets, bonus, skills), MIN_COMPONENT)};
}

int VelmoraPowerSystem::CalculatePower(const VelmoraItems& spells,
                                       const std::vector<std::shared_ptr<PetData>>& equippedPets) {
  return Measure(spells, equippedPets).Power();
}

}  // namespace Quillora
