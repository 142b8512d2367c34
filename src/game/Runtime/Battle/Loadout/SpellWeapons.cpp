/*
 * Equips a unit with a weapon and tunes it. Both the spell's Attach and AttachDefault go through
 * the Attach that takes a weapon id, which equips the weapon, points its radar at the target team
 * and puts any failure into words. A spell's weapon then gets the spell's table row, element and
 * bonus in MakeThatOf, while the default one gets the character's default numbers. Change skips
 * the equipping and retunes a weapon that is there already.
 */
#include "game/Runtime/Battle/Loadout/SpellWeapons.h"

#include <fmt/format.h>

#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Radars/Radar.h"
#include "TDFramework/Units/Unit.h"
#include "TDFramework/Weapons/Weapon.h"
#include "game/Runtime/Battle/Loadout/VelmoraSpellBonusBuilder.h"
#include "game/Runtime/Battle/Loadout/VelmoraSpellWeaponConfigApplier.h"
#include "game/Runtime/Config/ConfigAttackSpellWeapon.h"
#include "game/Runtime/Config/ConfigSpell.h"
#include "game/Runtime/Config/VelmoraCharacterDefaults.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"

namespace Quillora {

static void MakeThatOf(TD::Weapon& weapon, VelmoraItem& spell) {
  const auto& table = VelmoraConfigManager::AttackSpellWeapon;
  VelmoraSpellWeaponConfigApplier::Apply(weapon, table ? table->Get(spell.SpellId) : nullptr, spell);
  VelmoraSpellBonusBuilder::ApplyWeaponBonus(weapon, VelmoraSpellBonusBuilder::BuildWeaponBonus(spell));
}

TD::Weapon* SpellWeapons::Attach(TD::Unit& unit, TD::TextId weaponId, TD::TextId targetTeamId,
                                 std::string& failure) {
  // The comma sets failure first and then yields null. On success failure isn't written, so go by
  // the returned pointer.
  if (weaponId.IsEmpty()) return failure = "reason=weaponId_empty", nullptr;
  TD::Weapon* weapon = unit.Equip(weaponId);
  if (!weapon) {
    failure = fmt::format("reason={} | weaponId={}",
                          TD::TDObjectManager::Instance() ? "create_weapon_null" : "tdobjectmanager_null",
                          weaponId.Text());
    return nullptr;
  }
  if (weapon->Radar()) weapon->Radar()->Setup({targetTeamId});
  return weapon;
}

TD::Weapon* SpellWeapons::Attach(TD::Unit& unit, VelmoraItem& spell, TD::TextId targetTeamId,
                                 std::string& failure) {
  const ConfigSpellRecord* config = spell.GetSpellConfig();
  if (!config || config->WeaponId.empty())
    return failure = "reason=missing_spell_config_or_weapon_id", nullptr;
  TD::Weapon* weapon = Attach(unit, config->WeaponId, targetTeamId, failure);
  if (weapon) MakeThatOf(*weapon, spell);
  return weapon;
}

void SpellWeapons::Change(TD::Weapon& weapon, VelmoraItem& spell, TD::TextId targetTeamId) {
  // The template comes first: a table row skips the numbers it has no value for, and those would
  // otherwise stay the last spell's.
  weapon.RestoreTemplate();
  if (weapon.Radar()) weapon.Radar()->Setup({targetTeamId});
  MakeThatOf(weapon, spell);
}

TD::Weapon* SpellWeapons::AttachDefault(TD::Unit& unit, TD::TextId targetTeamId, std::string& failure) {
  TD::Weapon* weapon = Attach(unit, DEFAULT_WEAPON_ID, targetTeamId, failure);
  if (!weapon) return nullptr;
  VelmoraCharacterDefaultsSnapshot defaults = VelmoraCharacterDefaultsRuntime::Current();
  TD::WeaponData& data = weapon->Data();
  data.AttackSpeed = defaults.WeaponAttackSpeed;
  data.AttackRange = defaults.WeaponAttackRange;
  data.MaxReloadCount = defaults.WeaponMaxReloadCount;
  data.ReloadTime = defaults.WeaponReloadTime;
  // Needed because the range was written straight into the data.
  weapon->ApplyAttackRange();
  return weapon;
}

}  // namespace Quillora
