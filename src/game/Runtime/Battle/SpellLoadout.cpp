/*
 * Turns a list of spells into what a unit fights with. VelmoraUnitLoadoutApplier::Apply leads: it
 * sets the unit back to its base stats, adds those of the spells, has VelmoraSpellBonusBuilder sum
 * the sub-stats and lets SpellWeapons attach the weapons. A spell's weapon passes through
 * VelmoraSpellWeaponConfigApplier for its numbers and element before its own bonus is merged. A
 * unit left without a weapon gets the default one. The base stats in _states outlive the call, so
 * that applying again doesn't add the spells twice.
 */
#include "game/Runtime/Battle/SpellLoadout.h"

#include <fmt/format.h>

#include <algorithm>

#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Radars/Radar.h"
#include "game/Runtime/Config/BattleTables.h"
#include "game/Runtime/Config/SpellTables.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"

namespace Quillora {

static void MakeThatOf(TD::Weapon& weapon, VelmoraItem& spell) {
  const auto& table = VelmoraConfigManager::AttackSpellWeapon;
  // Without the table the weapon keeps its own numbers, but still gets the element and the bonus.
  VelmoraSpellWeaponConfigApplier::Apply(weapon, table ? table->Get(spell.SpellId) : nullptr, spell);
  // This bonus holds attack speed and double casts but no range, so it can follow the range update
  // in Apply.
  VelmoraSpellBonusBuilder::ApplyWeaponBonus(weapon, VelmoraSpellBonusBuilder::BuildWeaponBonus(spell));
}

TD::Weapon* SpellWeapons::Attach(TD::Unit& unit, TD::TextId weaponId, TD::TextId targetTeamId,
                                 std::string& failure) {
  if (weaponId.IsEmpty()) return failure = "reason=weaponId_empty", nullptr;
  TD::Weapon* weapon = unit.Equip(weaponId);
  if (!weapon) {
    // Tells a missing manager from an id that gave no weapon, which reads like
    // reason=create_weapon_null | weaponId=Bow.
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
  // Without this, a row with AttackRange 0 would leave the previous spell's range in place.
  weapon.RestoreTemplate();
  if (weapon.Radar()) weapon.Radar()->Setup({targetTeamId});
  MakeThatOf(weapon, spell);
}

TD::Weapon* SpellWeapons::AttachDefault(TD::Unit& unit, TD::TextId targetTeamId, std::string& failure) {
  // Goes by id, so no spell's element or bonus comes in; the numbers below are the character's
  // defaults.
  TD::Weapon* weapon = Attach(unit, DEFAULT_WEAPON_ID, targetTeamId, failure);
  if (!weapon) return nullptr;
  VelmoraCharacterDefaultsSnapshot defaults = VelmoraCharacterDefaultsRuntime::Current();
  TD::WeaponData& data = weapon->Data();
  data.AttackSpeed = defaults.WeaponAttackSpeed;
  data.AttackRange = defaults.WeaponAttackRange;
  data.MaxReloadCount = defaults.WeaponMaxReloadCount;
  data.ReloadTime = defaults.WeaponReloadTime;
  weapon->ApplyAttackRange();
  return weapon;
}

TD::UnitStatBonus VelmoraSpellBonusBuilder::BuildUnitStatBonus(const VelmoraItems& spells) {
  TD::UnitStatBonus bonus;
  for (const auto& spell : spells) {
    // Null entries are allowed and add nothing.
    if (spell) MergeUnitStatBonus(bonus, *spell);
  }
  return bonus;
}

void VelmoraSpellBonusBuilder::MergeUnitStatBonus(TD::UnitStatBonus& target, VelmoraItem& spell) {
  // Must come before SubStats is read, or a spell that has none yet would give no bonus.
  VelmoraSpellSubStatService::EnsureInitialized(spell);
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
      // The chance grows with each such stat while the repeat count stays 1, so more of them make
      // a second cast likelier but don't add a third.
      bonus.DoubleCastChance += stat.Value;
      bonus.DoubleCastRepeatCount = 1;
    }
  }
  return bonus;
}

bool VelmoraSpellBonusBuilder::HasWeaponBonus(const TD::WeaponBonus& bonus) {
  // A new field of WeaponBonus has to be added here too, or ApplyWeaponBonus would drop a bonus
  // that has only that one.
  return bonus.AttackAddPercent != 0 || bonus.AttackSpeedAddPercent != 0 || bonus.AttackSpeedAddValue != 0 ||
         bonus.AttackRangeAddPercent != 0 || bonus.AttackRangeAddValue != 0 ||
         bonus.ProjectileSpeedAddPercent != 0 || bonus.ProjectileSpeedAddValue != 0 ||
         bonus.LifeStealAddPercent != 0 || bonus.DoubleCastChance != 0 || bonus.DoubleCastInterval != 0 ||
         bonus.DoubleCastRepeatCount != 0;
}

void VelmoraSpellBonusBuilder::ApplyWeaponBonus(TD::Weapon& weapon, const TD::WeaponBonus& bonus) {
  // Comes on top of what the weapon has, so applying the same bonus twice counts it twice.
  if (HasWeaponBonus(bonus)) weapon.Bonus().Merge(bonus);
}

void VelmoraSpellWeaponConfigApplier::Apply(TD::Weapon& weapon,
                                            const ConfigAttackSpellWeaponRecord* weaponConfig,
                                            const VelmoraItem& spell) {
  if (weaponConfig) ApplyWeaponData(weapon, *weaponConfig);
  ApplySpellElement(weapon, spell.GetElement());
  weapon.ApplyAttackRange();
}

void VelmoraSpellWeaponConfigApplier::ApplyWeaponData(TD::Weapon& weapon,
                                                      const ConfigAttackSpellWeaponRecord& weaponConfig) {
  TD::WeaponData& data = weapon.Data();
  // Zero means different things below: a row with AttackSpeed 0 and MaxReloadCount 0 keeps the
  // weapon's speed but sets its reload count to 0.
  if (weaponConfig.AttackSpeed > 0) data.AttackSpeed = weaponConfig.AttackSpeed;
  if (weaponConfig.AttackRange > 0) data.AttackRange = weaponConfig.AttackRange;
  if (weaponConfig.MaxReloadCount >= 0) data.MaxReloadCount = weaponConfig.MaxReloadCount;
  if (weaponConfig.ReloadTime >= 0) data.ReloadTime = weaponConfig.ReloadTime;
  if (weaponConfig.ProjectileNumber > 0) data.RangedData.ProjectileNumber = weaponConfig.ProjectileNumber;
  if (weaponConfig.Penetration > 0) {
    // Written to both places, so it holds whether the weapon is melee or ranged.
    data.MeleeData.Penetration = weaponConfig.Penetration;
    data.RangedData.ProjectileData.Penetration = weaponConfig.Penetration;
  }
}

void VelmoraSpellWeaponConfigApplier::ApplySpellElement(TD::Weapon& weapon, std::string_view element) {
  TD::WeaponData& data = weapon.Data();
  TD::ProjectileData& shot = data.RangedData.ProjectileData;
  if (data.WeaponType != TD::WeaponType::Ranged) {
    data.MeleeData.DamageData.Impact.Element = element;
  } else if (shot.DealCollisionDamage) {
    shot.CollisionDamage.Impact.Element = element;
  }
}

VelmoraUnitLoadoutApplier::RuntimeState& VelmoraUnitLoadoutApplier::GetOrCreateState(TD::Unit& unit) {
  // Before the search, so that the states of vanished units don't pile up.
  std::erase_if(_states, [](const RuntimeState& state) { return !state.Unit; });
  for (RuntimeState& state : _states) {
    if (state.Unit == &unit) return state;
  }
  // Taken at the unit's first call, before its spells are added. Whatever else changes these two
  // stats later is overwritten by the next Apply.
  return _states.emplace_back(RuntimeState{&unit, unit.Stat().MaxHP, unit.Stat().Attack});
}

void VelmoraUnitLoadoutApplier::Apply(TD::Unit& unit, const std::shared_ptr<VelmoraItem>& spell,
                                      TD::TextId targetTeamId) {
  // No spell makes an empty list, which leaves the base stats and the default weapon.
  Apply(unit, spell ? VelmoraItems{spell} : VelmoraItems(), targetTeamId);
}

void VelmoraUnitLoadoutApplier::Apply(TD::Unit& unit, const VelmoraItems& spells, TD::TextId targetTeamId) {
  RuntimeState& state = GetOrCreateState(unit);
  // Set under one name, so that the bonus of a new list takes the place of the old one.
  unit.BonusParts().Set("Spells", VelmoraSpellBonusBuilder::BuildUnitStatBonus(spells));

  unit.Stat().MaxHP = state.BaseMaxHp;
  unit.Stat().Attack = state.BaseAttack;
  unit.RemoveAllWeapon();
  std::vector<std::string_view> elements;  // one weapon for each
  std::string ignored;
  for (const auto& spell : spells) {
    if (!spell) continue;
    unit.Stat().MaxHP += spell->GetHpBonus();
    unit.Stat().Attack += spell->GetAttackBonus();
    if (!spell->GetIsAttackSpell()) continue;
    std::string_view element = spell->GetElement();
    // The first spell of an element brings the weapon: of two "Fire" ones both add HP and attack,
    // but the second attaches nothing. Spells without an element don't hold each other back.
    if (!element.empty() && std::find(elements.begin(), elements.end(), element) != elements.end()) continue;
    elements.push_back(element);
    SpellWeapons::Attach(unit, *spell, targetTeamId, ignored);
  }
  // Also catches attack spells whose weapon couldn't be attached; the reasons are dropped here.
  if (unit.Weapons().empty()) SpellWeapons::AttachDefault(unit, targetTeamId, ignored);
  // Comes last, when MaxHP has its final value.
  unit.ResetHP();
}

}  // namespace Quillora
