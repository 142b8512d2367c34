#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "TDFramework/Units/UnitStat.h"
#include "TDFramework/Weapons/WeaponData.h"

namespace Quillora {

struct PetData;
struct PetPassiveData;

// What the equipped pets do for the wizard, all together.
struct PetStatBonus {
  double HPAddValue = 0;
  double AttackAddValue = 0;
  float DamageAddPercent = 0;
  float HPAddPercent = 0;
  float ShieldAddPercent = 0;
  float HealAddPercent = 0;
  float CritRateAddValue = 0;
  float CritDamageAddValue = 0;
  float DoubleCastChance = 0;
  float ProjectileDamageAddPercent = 0;
  float BlockRateAddValue = 0;
  float FireDamageAddPercent = 0;
  float LightningDamageAddPercent = 0;
  float IceDamageAddPercent = 0;
  float WindDamageAddPercent = 0;

  static PetStatBonus Build(const std::vector<std::shared_ptr<PetData>>& equippedPets);
  void MergePassive(const PetPassiveData& passive);  // what it takes away doesn't count

  // For a unit with that many hit points; the shield is a part of them.
  TD::UnitStatBonus ToUnitStatBonus(double maxHp) const;
  // For weapons of that element, in any letter case.
  TD::WeaponBonus ToWeaponBonus(std::string_view weaponElement) const;
  float ResolveElementDamageBonus(std::string_view weaponElement) const;

  static bool HasWeaponBonus(const TD::WeaponBonus& bonus);  // that was made here
};

}  // namespace Quillora
