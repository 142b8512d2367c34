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
  double hpPercent = 0, petDoubleCast = 0;
  double petDamage[4] = {};  // by element of the weapon

  for (const auto& pet : pets) {
    PetStats stats = pet->GetPetStats();
    BaseHp += stats.HP;
    BaseAttack += stats.Damage;
    double bonus = pet->PassiveData.Bonus;
    switch (pet->PassiveData.Type) {
      case PetPassiveId::FireDamageBonus:
      case PetPassiveId::LightningDamageBonus:
      case PetPassiveId::IceDamageBonus:
      case PetPassiveId::WindDamageBonus:
        petDamage[static_cast<int>(pet->PassiveData.Type) - 1] += bonus;
        break;
      case PetPassiveId::PercentDMGBonus:
        AttackPercent += bonus;
        break;
      case PetPassiveId::PercentHPBonus:
        hpPercent += bonus;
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
      case PetPassiveId::DoubleCastChance:
        petDoubleCast += bonus;
        break;
      case PetPassiveId::BlockChance:
        Block += bonus;
        break;
      default:  // a shield that is used up in the first seconds
        break;
    }
  }

  for (std::size_t slot = 0; slot < spells.size(); ++slot) {
    if (!spells[slot]) continue;
    const VelmoraItem& spell = *spells[slot];
    BaseHp += spell.GetHpBonus();
    BaseAttack += spell.GetAttackBonus();
    double speed = 1, doubleCast = 0;
    for (const VelmoraSpellSubStat& stat : spell.SubStats) {
      switch (stat.Type) {
        case SpellSubStatType::MaxHPPercent:
          hpPercent += stat.Value;
          break;
        case SpellSubStatType::AttackPercent:
          AttackPercent += stat.Value;
          break;
        case SpellSubStatType::AttackSpeedPercent:
          speed += stat.Value;
          break;
        case SpellSubStatType::CritChance:
          CritRate += stat.Value;
          break;
        case SpellSubStatType::CritDamage:
          CritDamage += stat.Value;
          break;
        case SpellSubStatType::HealRegenPercent:
          Regeneration += stat.Value;
          break;
        case SpellSubStatType::LifestealPercent:
          LifeSteal += stat.Value;
          break;
        case SpellSubStatType::BlockChance:
          Block += stat.Value;
          break;
        case SpellSubStatType::DoubleChance:
          doubleCast += stat.Value;
          break;
      }
    }
    if (!spell.GetIsAttackSpell()) {
      Effects.push_back(VelmoraConfigManager::DefenseSpellEffect->Get(spell.SpellId, spell.GetElement()));
      continue;
    }
    const ConfigAttackSpellWeaponRecord* config = VelmoraConfigManager::AttackSpellWeapon->Get(spell.SpellId);
    Weapons.push_back({.Seconds = 1 / (config->AttackSpeed * speed) + ShootMoment,
                       .Range = config->AttackRange,
                       .Projectiles = config->ProjectileNumber,
                       .Penetration = config->Penetration,
                       .Damage = 1 + petDamage[slot],
                       .DoubleCast = doubleCast > 0 ? doubleCast + petDoubleCast : 0});
  }
  if (Weapons.empty()) {
    Weapons.push_back(
        {.Seconds = 1 / defaults.WeaponAttackSpeed + ShootMoment, .Range = defaults.WeaponAttackRange});
  }
  Hp = BaseHp * (1 + hpPercent);
}

Fighter Fighter::Times(double factor) const {
  Fighter other = *this;
  other.BaseAttack *= factor;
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
    return std::pow(damage, 0.62) * std::pow(wizard.Hp * (1 + 0.75 * wizard.Block), 0.38);
  };
  return worth(*this) / worth(Fighter({}, {}));
}

double Fighter::Strength() const {
  return std::log2(ComparedWithNothing()) - 2;
}

double Fighter::Power() const {
  return 1000 * std::log10(1 + 7 * std::max(0.0, ComparedWithNothing() - 1));
}

}  // namespace Quillora::Balance
