#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "game/CPI/CpiScript.h"

// The script of a film in mode 2: what it says, how it is read, and the spell tables that it changes.

namespace Orvo {
struct TextAsset;
}

namespace Quillora {
class ConfigAttackSpellWeapon;
class ConfigDefenseSpellEffect;
class ConfigSpell;
}  // namespace Quillora

namespace Quillora::CpiMode2 {

struct CpiMode2StageConfig : Cpi::CpiStageConfig {
  bool LoopCraftRows = false;  // else the last row is offered again and again
};

struct CpiMode2WaveConfig : Cpi::CpiWaveConfig {
  inline static const std::vector<int> DEFAULT_SLOTS{6};

  std::vector<int> SpawnSlots = DEFAULT_SLOTS;  // an enemy for each

  const std::vector<int>& GetSpawnSlots() const { return SpawnSlots.empty() ? DEFAULT_SLOTS : SpawnSlots; }
};

// A spell that a craft offers.
class CpiMode2CraftSpellChoice {
public:
  CpiMode2CraftSpellChoice() = default;
  CpiMode2CraftSpellChoice(std::string_view spellId, int level);

  const std::string& SpellId() const { return _spellId; }
  int Level() const { return _level; }
  bool IsValid() const { return !_spellId.empty(); }
  bool IsSameAs(const CpiMode2CraftSpellChoice& other) const;  // false without a spell

private:
  std::string _spellId;
  int _level = 1;
};

// What one craft offers; some of the three may be none.
struct CpiMode2CraftOptionRow {
  int Order = 1;
  CpiMode2CraftSpellChoice OptionA, OptionB, OptionC;

  bool HasAnyValidOption() const { return OptionA.IsValid() || OptionB.IsValid() || OptionC.IsValid(); }
  bool Offers(const CpiMode2CraftSpellChoice& choice) const;
};

// The whole script of a film.
struct CpiMode2ConfigSnapshot {
  CpiMode2StageConfig Stage;
  std::vector<CpiMode2WaveConfig> Waves;          // by their numbers
  std::vector<CpiMode2CraftOptionRow> CraftRows;  // by their order
};

// Reads the script of a film from its three tables.
struct CpiMode2CsvConfigLoader {
  // False with the reason, and no configuration, if one of them is missing or says nothing.
  static bool TryLoad(const Orvo::TextAsset* stageCsv, const Orvo::TextAsset* waveCsv,
                      const Orvo::TextAsset* craftCsv, std::optional<CpiMode2ConfigSnapshot>& config,
                      std::string& error);
};

// The spell tables that an override has replaced, for restoring them.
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
