/*
 * Swaps the three shared spell tables of the configuration manager for ones read from text, and
 * hands the former ones to the caller. The caller keeps that snapshot and gives it to Restore,
 * which puts the same table objects back.
 */
#include "game/CPI_Mode2/CpiMode2SpellConfigOverride.h"

#include <utility>

#include "frameworks/core/ConfigSystem/TextAsset.h"
#include "game/Runtime/Config/ConfigAttackSpellWeapon.h"
#include "game/Runtime/Config/ConfigDefenseSpellEffect.h"
#include "game/Runtime/Config/ConfigSpell.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"

namespace Quillora::CpiMode2 {

using Manager = VelmoraConfigManager;

bool CpiMode2SpellConfigOverride::TryApply(const Orvo::TextAsset* spellCsv,
                                           const Orvo::TextAsset* attackSpellWeaponCsv,
                                           const Orvo::TextAsset* defenseSpellEffectCsv,
                                           CpiMode2SpellConfigOverrideSnapshot& snapshot,
                                           std::string& error) {
  // Cleared first, so that after a failure, or with nothing to do, the snapshot is invalid and
  // Restore leaves the tables alone.
  snapshot = {};
  error.clear();
  if (!HasAnyOverrideInput(spellCsv, attackSpellWeaponCsv, defenseSpellEffectCsv)) return true;
  if (!spellCsv || !attackSpellWeaponCsv || !defenseSpellEffectCsv) {
    error = "Missing dedicated spell CSV references. Required: Spell, AttackSpellWeapon, DefenseSpellEffect.";
    return false;
  }
  Manager::Init();
  if (!Manager::Spell || !Manager::AttackSpellWeapon || !Manager::DefenseSpellEffect) {
    error = "Base config tables are not initialized.";
    return false;
  }
  // Read into new tables first: if the third text fails, the manager still holds all its former
  // ones.
  auto spells = std::make_shared<ConfigSpell>();
  auto weapons = std::make_shared<ConfigAttackSpellWeapon>();
  auto effects = std::make_shared<ConfigDefenseSpellEffect>();
  if (!Orvo::TryLoadTable(*spells, spellCsv, "ConfigSpell", error) ||
      !Orvo::TryLoadTable(*weapons, attackSpellWeaponCsv, "ConfigAttackSpellWeapon", error) ||
      !Orvo::TryLoadTable(*effects, defenseSpellEffectCsv, "ConfigDefenseSpellEffect", error)) {
    return false;
  }
  // Each exchange installs a new table and returns the old one, so the snapshot holds what was
  // there before.
  snapshot = {std::exchange(Manager::Spell, spells), std::exchange(Manager::AttackSpellWeapon, weapons),
              std::exchange(Manager::DefenseSpellEffect, effects)};
  return true;
}

void CpiMode2SpellConfigOverride::Restore(const CpiMode2SpellConfigOverrideSnapshot& snapshot) {
  if (!snapshot.IsValid()) return;
  Manager::Spell = snapshot.Spell;
  Manager::AttackSpellWeapon = snapshot.AttackSpellWeapon;
  Manager::DefenseSpellEffect = snapshot.DefenseSpellEffect;
}

}  // namespace Quillora::CpiMode2
