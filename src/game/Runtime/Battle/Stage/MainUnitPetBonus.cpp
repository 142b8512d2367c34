#include "game/Runtime/Battle/Stage/MainUnitPetBonus.h"

#include "engine/base/Text.h"
#include "game/Runtime/Battle/Units/PetStatBonus.h"
#include "game/Runtime/Config/ConfigSpell.h"

namespace Quillora {

namespace {

// The best of the attack spells that use this weapon; empty for none.
std::string_view GetWeaponSpellElement(const TD::Weapon& weapon, const VelmoraItems& spells) {
  const VelmoraItem* best = nullptr;
  for (const auto& spell : spells) {
    const ConfigSpellRecord* config = spell && spell->GetIsAttackSpell() ? spell->GetSpellConfig() : nullptr;
    if (!config || engine::IsBlank(config->WeaponId)) continue;
    if (!engine::SameIgnoringCase(engine::Trim(config->WeaponId), engine::Trim(weapon.Id().Text()))) continue;
    if (!best || spell->GetRarity() > best->GetRarity()) best = spell.get();
  }
  return best ? best->GetElement() : std::string_view();
}

}  // namespace

void MainUnitPetBonus::Apply(TD::Unit* mainUnit, const std::vector<std::shared_ptr<PetData>>& equippedPets,
                             const VelmoraItems& spells) {
  TakeOff();
  if (!mainUnit || equippedPets.empty()) return;
  PetStatBonus pets = PetStatBonus::Build(equippedPets);
  _petBonusBoundUnit = mainUnit;
  _appliedPetUnitStatBonus = pets.ToUnitStatBonus(mainUnit->Stat().MaxHP);
  mainUnit->StatBonus().Merge(_appliedPetUnitStatBonus);
  for (const engine::Ref<TD::Weapon>& weapon : mainUnit->Weapons()) {
    if (!weapon) continue;
    TD::WeaponBonus bonus = pets.ToWeaponBonus(GetWeaponSpellElement(*weapon, spells));
    if (!PetStatBonus::HasWeaponBonus(bonus)) continue;
    weapon->Bonus().Merge(bonus);
    _appliedPetWeaponBonuses.push_back({weapon, bonus});
  }
}

void MainUnitPetBonus::TakeOff() {
  if (_petBonusBoundUnit) _petBonusBoundUnit->StatBonus().RemoveMerge(_appliedPetUnitStatBonus);
  for (const AppliedWeaponBonusEntry& entry : _appliedPetWeaponBonuses) {
    if (entry.Weapon) entry.Weapon->Bonus().RemoveMerge(entry.Bonus);
  }
  _petBonusBoundUnit = nullptr;
  _appliedPetUnitStatBonus = {};
  _appliedPetWeaponBonuses.clear();
}

}  // namespace Quillora
