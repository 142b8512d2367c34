/*
 * Sums the sub-stats of spells into two kinds of bonus. The unit's is added up over a whole list,
 * a weapon's comes from one spell, and a sub-stat type goes to one of the two, so none counts
 * twice. Both ways first make sure that the spell has its sub-stats, which is why they take it
 * non-const. ApplyWeaponBonus then merges a weapon's bonus if there is anything in it.
 */
#include "game/Runtime/Battle/Loadout/VelmoraSpellBonusBuilder.h"

#include "TDFramework/Weapons/Weapon.h"
#include "game/Runtime/Data/VelmoraSpellSubStatService.h"

namespace Quillora {

TD::UnitStatBonus VelmoraSpellBonusBuilder::BuildUnitStatBonus(const VelmoraItems& spells) {
  TD::UnitStatBonus bonus;
  for (const auto& spell : spells) {
    if (spell) MergeUnitStatBonus(bonus, *spell);
  }
  return bonus;
}

void VelmoraSpellBonusBuilder::MergeUnitStatBonus(TD::UnitStatBonus& target, VelmoraItem& spell) {
  VelmoraSpellSubStatService::EnsureInitialized(spell);
  // Equal types add up: a MaxHPPercent of 5 and one of 3 make 8 in HPAddPercent.
  for (const VelmoraSpellSubStat& stat : spell.SubStats) {
    switch (stat.Type) {
      case SpellSubStatType::MaxHPPercent:
        target.HPAddPercent += stat.Value;
        break;
      case SpellSubStatType::AttackPercent:
        target.AttackAddPercent += stat.Value;
        break;
      case SpellSubStatType::CritChance:
        target.CritRateAddValue += stat.Value;
        break;
      case SpellSubStatType::CritDamage:
        target.CritDamageAddValue += stat.Value;
        break;
      case SpellSubStatType::HealRegenPercent:
        target.HPRecoveryAddPercent += stat.Value;
        break;
      case SpellSubStatType::LifestealPercent:
        target.LifeStealPercentAddValue += stat.Value;
        break;
      case SpellSubStatType::BlockChance:
        target.BlockRateAddValue += stat.Value;
        break;
      case SpellSubStatType::AttackSpeedPercent:
      case SpellSubStatType::DoubleChance:
        break;  // the weapon's
    }
  }
}

TD::WeaponBonus VelmoraSpellBonusBuilder::BuildWeaponBonus(VelmoraItem& spell) {
  VelmoraSpellSubStatService::EnsureInitialized(spell);
  TD::WeaponBonus bonus;
  for (const VelmoraSpellSubStat& stat : spell.SubStats) {
    if (stat.Type == SpellSubStatType::AttackSpeedPercent) bonus.AttackSpeedAddPercent += stat.Value;
    if (stat.Type == SpellSubStatType::DoubleChance) {
      bonus.DoubleCastChance += stat.Value;
      // Set, not added: two DoubleChance stats of 10 and 5 give a chance of 15, but still one
      // repeat.
      bonus.DoubleCastRepeatCount = 1;
    }
  }
  return bonus;
}

bool VelmoraSpellBonusBuilder::HasWeaponBonus(const TD::WeaponBonus& bonus) {
  // Compared with zero, so a negative bonus counts as one too.
  return bonus.AttackAddPercent != 0 || bonus.AttackSpeedAddPercent != 0 || bonus.AttackSpeedAddValue != 0 ||
         bonus.AttackRangeAddPercent != 0 || bonus.AttackRangeAddValue != 0 ||
         bonus.ProjectileSpeedAddPercent != 0 || bonus.ProjectileSpeedAddValue != 0 ||
         bonus.LifeStealAddPercent != 0 || bonus.DoubleCastChance != 0 || bonus.DoubleCastInterval != 0 ||
         bonus.DoubleCastRepeatCount != 0;
}

void VelmoraSpellBonusBuilder::ApplyWeaponBonus(TD::Weapon& weapon, const TD::WeaponBonus& bonus) {
  if (HasWeaponBonus(bonus)) weapon.Bonus().Merge(bonus);
}

}  // namespace Quillora
