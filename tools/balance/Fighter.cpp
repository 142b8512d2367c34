/*
 * Adds up defaults, spells and pets into the numbers a fight needs, and rates the result as one
 * figure. The constructor's order matters: flat bonuses and percentages are gathered apart,
 * weapons must exist before pets improve them, and Hp comes last from the finished sums. Strength
 * and Power are two scales over the same comparison with a wizard who has no spells or pets.
 */
#include "balance/Fighter.h"

#include <algorithm>
#include <cmath>

#include "game/Runtime/Config/ConfigAttackSpellWeapon.h"
#include "game/Runtime/Config/ConfigDefenseSpellEffect.h"
#include "game/Runtime/Config/VelmoraCharacterDefaults.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"

namespace Quillora::Balance {

namespace {
// A weapon begins to cool down when the shot leaves it, this long after the wizard has raised it.
constexpr double ShootMoment = 0.2;
}  // namespace

Fighter::Fighter(const VelmoraItems& spells, const std::vector<std::shared_ptr<PetData>>& pets) {
  VelmoraCharacterDefaultsSnapshot defaults = VelmoraCharacterDefaultsRuntime::Current();
  BaseHp = defaults.MaxHp;
  BaseAttack = defaults.Attack;
  CritRate = defaults.CritRate;
  CritDamage = defaults.CritDamage;

  for (const auto& spell : spells) {
    if (spell) AddSpell(*spell);
  }
  // Without an attack spell he fights with the default weapon. It is added before the pets so that
  // their weapon bonuses see it.
  if (Weapons.empty()) {
    Weapons.push_back(
        {.Seconds = 1 / defaults.WeaponAttackSpeed + ShootMoment, .Range = defaults.WeaponAttackRange});
  }
  for (const auto& pet : pets) AddPet(*pet);
  Hp = BaseHp * (1 + _hpPercent);
}

void Fighter::AddSpell(const VelmoraItem& spell) {
  BaseHp += spell.GetHpBonus();
  BaseAttack += spell.GetAttackBonus();
  // These two belong to this spell alone, while the other sub-stats add to the whole wizard. Speed
  // is a factor and so starts at 1.
  double speed = 1, doubleCast = 0;
  for (const VelmoraSpellSubStat& stat : spell.SubStats) {
    // The order must follow the enum, whose values count from 1; a new type needs its place here.
    double* sums[] = {&_hpPercent,   &AttackPercent, &speed, &CritRate,  &CritDamage,
                      &Regeneration, &LifeSteal,     &Block, &doubleCast};  // as SpellSubStatType has them
    *sums[static_cast<int>(stat.Type) - 1] += stat.Value;
  }
  if (!spell.GetIsAttackSpell()) {
    Effects.push_back(VelmoraConfigManager::DefenseSpellEffect->Get(spell.SpellId, spell.GetElement()));
    return;
  }
  const ConfigAttackSpellWeaponRecord* config = VelmoraConfigManager::AttackSpellWeapon->Get(spell.SpellId);
  Weapons.push_back({.Element = std::string(spell.GetElement()),
                     .Seconds = 1 / (config->AttackSpeed * speed) + ShootMoment,
                     .Range = config->AttackRange,
                     .Projectiles = config->ProjectileNumber,
                     .Penetration = config->Penetration,
                     .DoubleCast = doubleCast});
}

void Fighter::AddPet(const PetData& pet) {
  PetStats stats = pet.GetPetStats();
  BaseHp += stats.HP;
  BaseAttack += stats.Damage;
  double bonus = pet.PassiveData.Bonus;
  switch (pet.PassiveData.Type) {
    case PetPassiveId::PercentDMGBonus:
      AttackPercent += bonus;
      break;
    case PetPassiveId::PercentHPBonus:
      _hpPercent += bonus;
      break;
    case PetPassiveId::HealBonus:
      Healing += bonus;
      break;
    case PetPassiveId::CritRate:
      CritRate += bonus;
      break;
    case PetPassiveId::CritDMG:
      CritDamage += bonus;
      break;
    case PetPassiveId::BlockChance:
      Block += bonus;
      break;
    case PetPassiveId::DoubleCastChance:  // helps those that can already
      for (Weapon& weapon : Weapons) weapon.DoubleCast += weapon.DoubleCast > 0 ? bonus : 0;
      break;
    default:  // "FireDamageBonus"; and a shield, which is used up in the first seconds
      for (Weapon& weapon : Weapons) {
        if (weapon.Element + "DamageBonus" == engine::EnumName(pet.PassiveData.Type)) weapon.Damage += bonus;
      }
      break;
  }
}

Fighter Fighter::Times(double factor) const {
  Fighter other = *this;
  other.BaseAttack *= factor;
  // BaseHp grows too, so shields keep their proportion to Hp.
  other.BaseHp *= factor;
  other.Hp *= factor;
  return other;
}

double Fighter::ComparedWithNothing() const {
  auto worth = [](const Fighter& wizard) {
    double shots = 0;
    for (const Weapon& weapon : wizard.Weapons) {
      shots += weapon.Damage * (1 + weapon.DoubleCast) * weapon.Projectiles * (1 + 0.1 * weapon.Penetration) /
               weapon.Seconds;
    }
    double damage =
        shots * wizard.BaseAttack * (1 + wizard.AttackPercent) * (1 + wizard.CritRate * wizard.CritDamage);
    // The exponents add up to 1, so doubling attack and hit points exactly doubles the worth and
    // raises Strength by 1. Healing, life steal and effects are not counted.
    return std::pow(damage, 0.62) * std::pow(wizard.Hp * (1 + 0.75 * wizard.Block), 0.38);
  };
  return worth(*this) / worth(Fighter({}, {}));
}

double Fighter::Strength() const {
  return std::log2(ComparedWithNothing()) - 2;
}

double Fighter::Power() const {
  // Equal to the bare wizard gives 0, twice as good gives 1000 * log10(8), about 903. The max
  // keeps weaker ones at 0 and the logarithm defined.
  return 1000 * std::log10(1 + 7 * std::max(0.0, ComparedWithNothing() - 1));
}

}  // namespace Quillora::Balance
