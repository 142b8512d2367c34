/*
 * Adds up what a list of pets gives and hands it out in two forms, one for a unit and one for its
 * weapons. Build() sums the plain stats and sends each passive through MergePassive(), which picks
 * one field by its type. Negative amounts count as 0, so another pet can't lower a sum.
 */
#include "game/Runtime/Battle/Units/PetStatBonus.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Text.h"
#include "game/Runtime/Config/SpellIds.h"
#include "game/Runtime/PlayerData/Model/VelmoraPetModel.h"

namespace Quillora {

PetStatBonus PetStatBonus::Build(const std::vector<std::shared_ptr<PetData>>& equippedPets) {
  PetStatBonus bonus;
  for (const std::shared_ptr<PetData>& pet : equippedPets) {
    if (!pet) continue;
    PetStats stats = pet->GetPetStats();
    bonus.AttackAddValue += std::max(stats.Damage, 0.0f);
    bonus.HPAddValue += std::max(stats.HP, 0.0f);
    bonus.MergePassive(pet->PassiveData);
  }
  return bonus;
}

// Equal passives add up and don't multiply: two fire bonuses of 0.1 give 0.2. None, or a type
// without a case here, changes nothing.
void PetStatBonus::MergePassive(const PetPassiveData& passive) {
  float* field = nullptr;
  switch (passive.Type) {
    case PetPassiveId::FireDamageBonus:
      field = &FireDamageAddPercent;
      break;
    case PetPassiveId::LightningDamageBonus:
      field = &LightningDamageAddPercent;
      break;
    case PetPassiveId::IceDamageBonus:
      field = &IceDamageAddPercent;
      break;
    case PetPassiveId::WindDamageBonus:
      field = &WindDamageAddPercent;
      break;
    case PetPassiveId::PercentDMGBonus:
      field = &DamageAddPercent;
      break;
    case PetPassiveId::PercentHPBonus:
      field = &HPAddPercent;
      break;
    case PetPassiveId::ShieldBonus:
      field = &ShieldAddPercent;
      break;
    case PetPassiveId::HealBonus:
      field = &HealAddPercent;
      break;
    case PetPassiveId::CritRate:
      field = &CritRateAddValue;
      break;
    case PetPassiveId::CritDMG:
      field = &CritDamageAddValue;
      break;
    case PetPassiveId::DoubleCastChance:
      field = &DoubleCastChance;
      break;
    case PetPassiveId::BlockChance:
      field = &BlockRateAddValue;
      break;
    case PetPassiveId::None:
      return;
  }
  if (field) *field += std::max(passive.Bonus, 0.0f);
}

TD::UnitStatBonus PetStatBonus::ToUnitStatBonus(double maxHp) const {
  TD::UnitStatBonus bonus;
  bonus.HPAddValue = HPAddValue;
  bonus.AttackAddValue = AttackAddValue;
  bonus.AttackAddPercent = DamageAddPercent;
  bonus.HPAddPercent = HPAddPercent;
  bonus.HealAddPercent = HealAddPercent;
  bonus.CritRateAddValue = CritRateAddValue;
  bonus.CritDamageAddValue = CritDamageAddValue;
  bonus.BlockRateAddValue = BlockRateAddValue;
  // The percentage is a fraction: 200 hit points and 0.1 give a shield of 20. It is measured from
  // the maxHp passed in, without the HP bonuses set above.
  bonus.HPShield = std::max(maxHp, 0.0) * std::max(ShieldAddPercent, 0.0f);
  return bonus;
}

TD::WeaponBonus PetStatBonus::ToWeaponBonus(std::string_view weaponElement) const {
  TD::WeaponBonus bonus;
  // Only the bonus of the weapon's own element goes in, as the general damage bonus is in the
  // unit's part. The double cast chance is the same whatever the element.
  bonus.AttackAddPercent = ResolveElementDamageBonus(weaponElement);
  bonus.DoubleCastChance = DoubleCastChance;
  return bonus;
}

float PetStatBonus::ResolveElementDamageBonus(std::string_view weaponElement) const {
  switch (ElementNamed(weaponElement)) {
    case Spell::Fire:
      return FireDamageAddPercent;
    case Spell::Lightning:
      return LightningDamageAddPercent;
    case Spell::Ice:
      return IceDamageAddPercent;
    case Spell::Wind:
      return WindDamageAddPercent;
    default:
      return 0;
  }
}

// Looks only at the two fields that ToWeaponBonus() fills; a bonus with just others set counts as
// none.
bool PetStatBonus::HasWeaponBonus(const TD::WeaponBonus& bonus) {
  return bonus.AttackAddPercent != 0 || bonus.DoubleCastChance != 0;
}

}  // namespace Quillora
