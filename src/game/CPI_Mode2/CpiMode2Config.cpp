/*
 * Turns three CSV texts into one script of stage, waves and craft offers, and swaps the shared
 * spell tables for others while a film needs them. The loader parses all three texts before it
 * reads any of them, and gives out a configuration only when each part has something to say. The
 * override works on VelmoraConfigManager's static tables, so its snapshot must be kept and handed
 * to Restore() to get the former ones back.
 */
#include "game/CPI_Mode2/CpiMode2Config.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "engine/base/Text.h"
#include "frameworks/core/Utils/AssetLoader.h"
#include "game/Runtime/Config/BattleTables.h"
#include "game/Runtime/Config/SpellTables.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"

namespace Quillora::CpiMode2 {

using Cpi::CpiTable;

namespace {

CpiMode2StageConfig ReadStage(const CpiTable& table) {
  CpiMode2StageConfig stage;
  stage.Read(table);
  stage.LoopCraftRows = table.ReadBool(0, "LoopCraftRows", false);
  return stage;
}

std::vector<CpiMode2WaveConfig> ReadWaves(const CpiTable& table) {
  std::vector<CpiMode2WaveConfig> waves;
  for (int row = 0; row < table.RowCount(); ++row) {
    if (table.IsRowEmpty(row)) continue;
    CpiMode2WaveConfig& wave = waves.emplace_back();
    wave.Read(table, row);
    wave.SpawnSlots = ParseSpawnSlots(table.ReadString(row, "EnemySpawnSlots", ""));
  }
  // Stable, so waves with the same number keep the order of their rows in the table.
  std::ranges::stable_sort(waves, {}, &CpiMode2WaveConfig::Wave);
  return waves;
}

std::vector<CpiMode2CraftOptionRow> ReadCraftRows(const CpiTable& table) {
  std::vector<CpiMode2CraftOptionRow> rows;
  for (int row = 0; row < table.RowCount(); ++row) {
    // The number picks the columns: option(2) reads "Option2SpellId" and "Option2Level".
    auto option = [&](int number) {
      return CpiMode2CraftSpellChoice(table.ReadString(row, fmt::format("Option{}SpellId", number), ""),
                                      table.ReadInt(row, fmt::format("Option{}Level", number), 1, 1));
    };
    CpiMode2CraftOptionRow offer{table.ReadInt(row, "Order", row + 1, 1), option(1), option(2), option(3)};
    // A row with no spell in any of its three options is dropped, so it doesn't use up a turn in
    // the sequence of offers.
    if (offer.HasAnyValidOption()) rows.push_back(std::move(offer));
  }
  std::ranges::stable_sort(rows, {}, &CpiMode2CraftOptionRow::Order);
  return rows;
}

}  // namespace

// Spaces around the id don't count and the level is at least 1, so (" Fire ", 0) becomes ("Fire",
// 1). An id of nothing but spaces makes an invalid choice.
CpiMode2CraftSpellChoice::CpiMode2CraftSpellChoice(std::string_view spellId, int level)
    : _spellId(engine::Trim(spellId)), _level(std::max(level, 1)) {}

// Checking this side alone is enough: if only the other has no spell, the ids already differ.
bool CpiMode2CraftSpellChoice::IsSameAs(const CpiMode2CraftSpellChoice& other) const {
  return IsValid() && engine::SameIgnoringCase(_spellId, other._spellId) && _level == other._level;
}

// The choice stands on the left of each comparison, so an empty choice isn't found even in a row
// with empty options.
bool CpiMode2CraftOptionRow::Offers(const CpiMode2CraftSpellChoice& choice) const {
  return choice.IsSameAs(OptionA) || choice.IsSameAs(OptionB) || choice.IsSameAs(OptionC);
}

// `config` is emptied first and filled only in the last branch below, so the answer is simply
// whether it holds a value.
bool CpiMode2CsvConfigLoader::TryLoad(const Orvo::TextAsset* stageCsv, const Orvo::TextAsset* waveCsv,
                                      const Orvo::TextAsset* craftCsv,
                                      std::optional<CpiMode2ConfigSnapshot>& config, std::string& error) {
  config.reset();
  error.clear();
  CpiTable stage, waves, crafts;
  if (!CpiTable::TryParse(stageCsv, "CpiMode2 Stage", stage, error) ||
      !CpiTable::TryParse(waveCsv, "CpiMode2 Wave", waves, error) ||
      !CpiTable::TryParse(craftCsv, "CpiMode2 Craft", crafts, error)) {
    return false;
  }

  CpiMode2ConfigSnapshot read{ReadStage(stage), ReadWaves(waves), ReadCraftRows(crafts)};
  if (stage.RowCount() == 0) {
    error = "CpiMode2 Stage config has no data row.";
  } else if (read.Waves.empty()) {
    // Asks for the waves read and not for the row count, since ReadWaves() skips empty rows and
    // may end with none.
    error = "CpiMode2 Wave config has no data row.";
  } else if (crafts.RowCount() == 0) {
    error = "CpiMode2 Craft config has no data row.";
  } else if (read.CraftRows.empty()) {
    // Here the table does have rows, but ReadCraftRows() kept none of them; the two messages tell
    // these cases apart.
    error = "CpiMode2 Craft config has no valid option rows.";
  } else {
    config = std::move(read);
  }
  return config.has_value();
}

using Manager = VelmoraConfigManager;

bool CpiMode2SpellConfigOverride::TryApply(const Orvo::TextAsset* spellCsv,
                                           const Orvo::TextAsset* attackSpellWeaponCsv,
                                           const Orvo::TextAsset* defenseSpellEffectCsv,
                                           CpiMode2SpellConfigOverrideSnapshot& snapshot,
                                           std::string& error) {
  snapshot = {};
  error.clear();
  // The snapshot stays empty here, so a later Restore() with it changes nothing.
  if (!HasAnyOverrideInput(spellCsv, attackSpellWeaponCsv, defenseSpellEffectCsv)) return true;
  if (!spellCsv || !attackSpellWeaponCsv || !defenseSpellEffectCsv) {
    return engine::Refuse(
        error,
        "Missing dedicated spell CSV references. Required: Spell, AttackSpellWeapon, DefenseSpellEffect.");
  }

  Manager::Init();
  // All three must exist before the swap, because a snapshot that lacks one isn't valid and
  // Restore() would ignore it.
  if (!Manager::Spell || !Manager::AttackSpellWeapon || !Manager::DefenseSpellEffect) {
    return engine::Refuse(error, "Base config tables are not initialized.");
  }

  // The new tables are filled apart from the manager's. If one fails to load, the shared ones are
  // still untouched.
  auto spells = std::make_shared<ConfigSpell>();
  auto weapons = std::make_shared<ConfigAttackSpellWeapon>();
  auto effects = std::make_shared<ConfigDefenseSpellEffect>();
  if (!Orvo::TryLoadTable(*spells, spellCsv, "ConfigSpell", error) ||
      !Orvo::TryLoadTable(*weapons, attackSpellWeaponCsv, "ConfigAttackSpellWeapon", error) ||
      !Orvo::TryLoadTable(*effects, defenseSpellEffectCsv, "ConfigDefenseSpellEffect", error)) {
    return false;
  }
  // Each exchange puts the new table in place and hands the old one to the snapshot, which keeps
  // it alive meanwhile.
  snapshot = {std::exchange(Manager::Spell, spells), std::exchange(Manager::AttackSpellWeapon, weapons),
              std::exchange(Manager::DefenseSpellEffect, effects)};
  return true;
}

// Copies the pointers and leaves the snapshot as it is, so restoring twice has the same result as
// once.
void CpiMode2SpellConfigOverride::Restore(const CpiMode2SpellConfigOverrideSnapshot& snapshot) {
  if (!snapshot.IsValid()) return;
  Manager::Spell = snapshot.Spell;
  Manager::AttackSpellWeapon = snapshot.AttackSpellWeapon;
  Manager::DefenseSpellEffect = snapshot.DefenseSpellEffect;
}

}  // namespace Quillora::CpiMode2
