#pragma once

#include <memory>
#include <string>

namespace Orvo {
struct TextAsset;
}

namespace Quillora {
class ConfigAttackSpellWeapon;
class ConfigDefenseSpellEffect;
class ConfigSpell;
}  // namespace Quillora

namespace Quillora::CpiMode2 {

// The spell tables that an override took the place of.
struct CpiMode2SpellConfigOverrideSnapshot {
  std::shared_ptr<ConfigSpell> Spell;
  std::shared_ptr<ConfigAttackSpellWeapon> AttackSpellWeapon;
  std::shared_ptr<ConfigDefenseSpellEffect> DefenseSpellEffect;
  bool IsValid() const { return Spell && AttackSpellWeapon && DefenseSpellEffect; }
};

// Puts other spells in place for a while, as VelmoraEnemyConfigOverride does with enemies: all three tables
// or none.
struct CpiMode2SpellConfigOverride {
  static bool HasAnyOverrideInput(const Orvo::TextAsset* spellCsv,
                                  const Orvo::TextAsset* attackSpellWeaponCsv,
                                  const Orvo::TextAsset* defenseSpellEffectCsv) {
    return spellCsv || attackSpellWeaponCsv || defenseSpellEffectCsv;
  }
  // Also true if there is no text and so nothing to do.
  static bool TryApply(const Orvo::TextAsset* spellCsv, const Orvo::TextAsset* attackSpellWeaponCsv,
                       const Orvo::TextAsset* defenseSpellEffectCsv,
                       CpiMode2SpellConfigOverrideSnapshot& snapshot, std::string& error);
  static void Restore(const CpiMode2SpellConfigOverrideSnapshot& snapshot);
};

}  // namespace Quillora::CpiMode2
