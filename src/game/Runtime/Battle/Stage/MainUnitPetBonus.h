#pragma once

#include <memory>
#include <vector>

#include "TDFramework/Units/Unit.h"
#include "TDFramework/Weapons/Weapon.h"
#include "game/Runtime/Data/VelmoraItem.h"
#include "game/Runtime/PlayerData/Model/VelmoraPetModel.h"

namespace Quillora {

// What the equipped pets add to the wizard and his weapons.
class MainUnitPetBonus {
public:
  // `spells`: those behind his weapons, whose elements count.
  void Apply(TD::Unit* mainUnit, const std::vector<std::shared_ptr<PetData>>& equippedPets,
             const VelmoraItems& spells);
  void TakeOff();
  // To the same amount, so do it before anything else about his weapons is changed.
  void TakeOffWeapons();

private:
  struct AppliedWeaponBonusEntry {
    engine::Ref<TD::Weapon> Weapon;
    TD::WeaponBonus Bonus;
  };

  engine::Ref<TD::Unit> _petBonusBoundUnit;
  std::vector<AppliedWeaponBonusEntry> _appliedPetWeaponBonuses;
};

}  // namespace Quillora
