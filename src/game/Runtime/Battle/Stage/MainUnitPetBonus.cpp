/*
 * Gives the wizard and his weapons what the equipped pets add, and takes it back. The unit's part
 * is kept under a key, but a weapon's is merged into its bonus and must be unmerged by the same
 * amount, which _appliedPetWeaponBonuses remembers. Apply therefore undoes the weapons' last
 * bonuses first, so that repeated calls don't pile up.
 */
#include "game/Runtime/Battle/Stage/MainUnitPetBonus.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "game/Runtime/Battle/Units/PetStatBonus.h"
#include "game/Runtime/Config/ConfigSpell.h"

namespace Quillora {

namespace {

constexpr const char* PET_BONUS = "Pets";  // their part of the unit's bonuses

// The best of the attack spells that use this weapon; empty for none.
std::string_view GetWeaponSpellElement(const TD::Weapon& weapon, const VelmoraItems& spells) {
  const VelmoraItem* best = nullptr;
  for (const auto& spell : spells) {
    const ConfigSpellRecord* config = spell && spell->GetIsAttackSpell() ? spell->GetSpellConfig() : nullptr;
    if (!config || engine::IsBlank(config->WeaponId)) continue;
    if (!engine::SameIgnoringCase(engine::Trim(config->WeaponId), engine::Trim(weapon.Id().Text()))) continue;
    // Of equally rare spells, the first in the list stays.
    if (!best || spell->GetRarity() > best->GetRarity()) best = spell.get();
  }
  return best ? best->GetElement() : std::string_view();
}

}  // namespace

void MainUnitPetBonus::Apply(TD::Unit* mainUnit, const std::vector<std::shared_ptr<PetData>>& equippedPets,
                             const VelmoraItems& spells) {
  TakeOffWeapons();
  if (mainUnit != _petBonusBoundUnit) TakeOff();
  if (!mainUnit || equippedPets.empty()) return TakeOff();
  _petBonusBoundUnit = mainUnit;
  PetStatBonus pets = PetStatBonus::Build(equippedPets);
  TD::UnitStatBonus bonus = pets.ToUnitStatBonus(mainUnit->Stat().MaxHP);
  // What hits have left of the shield lasts until it is taken off.
  if (const TD::UnitStatBonus* last = mainUnit->BonusParts().Find(PET_BONUS)) {
    // If 50 of 200 are left and the pets would give 200 again, he keeps 50; applying them anew
    // doesn't refill the shield.
    bonus.HPShield = std::min(bonus.HPShield, last->HPShield);
  }
  mainUnit->BonusParts().Set(PET_BONUS, bonus);
  for (const engine::Ref<TD::Weapon>& weapon : mainUnit->Weapons()) {
    if (!weapon) continue;
    TD::WeaponBonus weaponBonus = pets.ToWeaponBonus(GetWeaponSpellElement(*weapon, spells));
    if (!PetStatBonus::HasWeaponBonus(weaponBonus)) continue;
    weapon->Bonus().Merge(weaponBonus);
    // Noted exactly as merged, for TakeOffWeapons to undo.
    _appliedPetWeaponBonuses.push_back({weapon, weaponBonus});
  }
}

void MainUnitPetBonus::TakeOff() {
  TakeOffWeapons();
  if (_petBonusBoundUnit) _petBonusBoundUnit->BonusParts().Remove(PET_BONUS);
  _petBonusBoundUnit = nullptr;
}

void MainUnitPetBonus::TakeOffWeapons() {
  for (const AppliedWeaponBonusEntry& entry : _appliedPetWeaponBonuses) {
    // A weapon that is gone has nothing to undo.
    if (entry.Weapon) entry.Weapon->Bonus().RemoveMerge(entry.Bonus);
  }
  _appliedPetWeaponBonuses.clear();
}

}  // namespace Quillora
