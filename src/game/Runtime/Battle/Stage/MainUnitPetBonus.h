#pragma once

#include <memory>
#include <vector>

#include "TDFramework/Units/Unit.h"
#include "TDFramework/Weapons/Weapon.h"
#include "game/Runtime/Data/VelmoraItem.h"
#include "game/Runtime/PlayerData/Model/VelmoraPetModel.h"

namespace Quillora {

// What the equipped pets add to the wizard and his weapons. It is taken back to the same amount, so take it
// off before anything else of his is changed.
class MainUnitPetBonus {
public:
  // `spells`: those behind his weapons, whose elements count.
  void Apply(TD::Unit* mainUnit, const std::vector<std::shared_ptr<PetData>>& equippedPets,
             const VelmoraItems& spells);
  void TakeOff();

private:
  struct AppliedWeaponBonusEntry {
    engine::Ref<TD::Weapon> Weapon;
    TD::WeaponBonus Bonus;
  };

  engine::Ref<TD::Unit> _petBonusBoundUnit;
  TD::UnitStatBonus _appliedPetUnitStatBonus;
  std::vector<AppliedWeaponBonusEntry> _appliedPetWeaponBonuses;
};

}  // namespace Quillora
