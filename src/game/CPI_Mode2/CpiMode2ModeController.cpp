/*
 * Loads the mode's script and spell tables, and turns a dropped card into an equipped spell.
 * TryGetCraftOptions marks the row at the cursor as pending, and a choice counts only against that
 * row; once the spell is equipped, the cursor moves on. The swapped spell tables are held as a
 * snapshot of the former ones until RestoreTables puts those back.
 */
#include "game/CPI_Mode2/CpiMode2ModeController.h"

#include <algorithm>

#include "TDFramework/Radars/Radar.h"
#include "TDFramework/Units/Unit.h"
#include "TDFramework/Weapons/Weapon.h"
#include "engine/base/Text.h"
#include "engine/graphics/Camera.h"
#include "frameworks/core/Utils/AssetLoader.h"
#include "game/CPI_Mode2/CpiMode2CraftPresenter.h"
#include "game/Runtime/Battle/VelmoraBattleManager.h"
#include "game/Runtime/Config/SpellTables.h"
#include "game/Runtime/Systems/VelmoraInventorySystem.h"
#include "game/Runtime/Systems/VelmoraPrototypeGame.h"

namespace Quillora::CpiMode2 {

DESCRIBE(CpiMode2ModeController) {
  BASE(CpiModeController);
  FIELDS(_craftPresenter, _stageConfigCsv, _waveConfigCsv, _craftConfigCsv, _spellConfigCsv,
         _attackSpellWeaponConfigCsv, _defenseSpellEffectConfigCsv, _maxSpawnPerFrame, _spawnSpreadSeconds,
         _equipEffect);
}

// The script -----------------------------------------------------------------------------------------------

bool CpiMode2ModeController::TrySwapTables(std::string& error) {
  // A valid snapshot means that the swap is already done. Applying again would clear the snapshot
  // first and so lose the former tables.
  if (_ownSpellTables.IsValid() ||
      CpiMode2SpellConfigOverride::TryApply(_spellConfigCsv, _attackSpellWeaponConfigCsv,
                                            _defenseSpellEffectConfigCsv, _ownSpellTables, error)) {
    return CpiModeController::TrySwapTables(error);
  }
  return engine::Refuse(error, "Dedicated spell config override failed: " + error);
}

void CpiMode2ModeController::RestoreTables() {
  // Emptying the member makes a second call harmless, as Restore ignores an empty snapshot, and
  // lets TrySwapTables apply the tables anew.
  CpiMode2SpellConfigOverride::Restore(std::exchange(_ownSpellTables, {}));
  CpiModeController::RestoreTables();
}

bool CpiMode2ModeController::TryLoadScript(Cpi::CpiStageConfig& stage, std::string& error) {
  std::optional<CpiMode2ConfigSnapshot> config;
  if (!CpiMode2CsvConfigLoader::TryLoad(_stageConfigCsv, _waveConfigCsv, _craftConfigCsv, config, error)) {
    return false;
  }
  // Reached only after a full load, so a failed one leaves the previous configuration and waves
  // alone.
  _config = std::move(*config);
  stage = _config.Stage;
  _waves.SetRows(_config.Waves);
  _waves.SetPace(_maxSpawnPerFrame, _spawnSpreadSeconds);
  return true;
}

void CpiMode2ModeController::OnInitialized() {
  const VelmoraInventorySystem* book = Game()->Inventory();
  // Only with swapped tables is the equipped loadout handed to the battle again; otherwise it
  // stays as it is.
  if (book && _ownSpellTables.IsValid()) Battle()->ApplyPlayerLoadout(book->GetEquipped(), true);
  if (_craftPresenter) _craftPresenter->Initialize(this);
}

// A run ----------------------------------------------------------------------------------------------------

void CpiMode2ModeController::ResetRun() {
  _craftRowCursor = 0;
  _pendingCraftRow = nullptr;
}

void CpiMode2ModeController::PauseRun(CpiMode2RunState state) {
  // The cursor stays where it is, but the row has to be fetched again before a choice from it
  // counts.
  _pendingCraftRow = nullptr;
  CpiModeController::PauseRun(state);
}

// Crafts ---------------------------------------------------------------------------------------------------

bool CpiMode2ModeController::TryGetCraftOptions(CpiMode2CraftOptionRow& row) {
  if (!IsRunning() || _craftRowCursor >= _config.CraftRows.size()) return false;
  // Points into _config, so it must not outlive these rows. The cursor doesn't move here: asking
  // twice gives the same row.
  _pendingCraftRow = &_config.CraftRows[_craftRowCursor];
  row = *_pendingCraftRow;
  return true;
}

void CpiMode2ModeController::AdvanceCraftRow() {
  _pendingCraftRow = nullptr;
  // With three rows the cursor goes 0, 1, 2 and then back to 0 if the rows loop; otherwise it
  // stays at 2 and the last row is offered again each time.
  if (_craftRowCursor + 1 < _config.CraftRows.size()) {
    ++_craftRowCursor;
  } else if (_config.Stage.LoopCraftRows) {
    _craftRowCursor = 0;
  }
}

bool CpiMode2ModeController::IsOnMainCharacter(engine::Vector2 screenPosition, float radiusPixels) const {
  const TD::Unit* wizard = Wizard();
  const engine::Camera* camera = wizard ? Battle()->BattleCamera() : nullptr;
  if (!camera) return false;
  engine::Vector2 place = camera->WorldToScreen(wizard->GetPosition());
  // The edge counts: with a radius of 140, a drop 84 pixels across and 112 down is exactly 140
  // away and accepted. A radius below 1 is raised to 1.
  return (screenPosition - place).Length() <= std::max(radiusPixels, 1.0f);
}

bool CpiMode2ModeController::TryApplyCraftChoiceByDrop(const CpiMode2CraftSpellChoice& choice,
                                                       engine::Vector2 dropScreenPosition,
                                                       float acceptRadiusPixels) {
  return IsOnMainCharacter(dropScreenPosition, acceptRadiusPixels) && TryApplyCraftChoice(choice);
}

bool CpiMode2ModeController::TryApplyCraftChoice(const CpiMode2CraftSpellChoice& choice) {
  if (!IsRunning() || !_pendingCraftRow || !_pendingCraftRow->Offers(choice)) return false;
  VelmoraInventorySystem* book = Game()->Inventory();
  // The row advances only after the spell is in, so a failed attempt leaves the same cards open to
  // choice.
  if (!book || !EquipSpell(*book, choice)) return false;
  AdvanceCraftRow();
  return true;
}

// Puts the spell into the slot of its element, whatever is there. The wizard keeps his wounds.
bool CpiMode2ModeController::EquipSpell(VelmoraInventorySystem& book,
                                        const CpiMode2CraftSpellChoice& choice) {
  VelmoraInventorySystem::Item spell = book.CreateVelmoraForSetup(choice.SpellId(), choice.Level());
  if (!spell) return false;
  VelmoraItems slots = book.CreateSlotSnapshot();
  const int equipped = book.EquippedSlotIndex();
  // If the spell names no slot, the equipped one is taken, then the first empty one, then slot 0.
  // With nothing equipped and only slot 0 filled, that gives slot 1.
  int target = VelmoraInventorySystem::ResolveSlotIndexBySpellIdForSetup(spell->SpellId);
  if (target < 0) target = equipped;
  if (target < 0) {
    auto empty = std::ranges::find(slots, nullptr);
    target = empty == slots.end() ? 0 : static_cast<int>(empty - slots.begin());
  }
  slots[static_cast<std::size_t>(target)] = spell;

  // Concerns the next loadout, so it has to come before the calls that bring one.
  Battle()->SuppressNextLoadoutHpReset();
  // The equipped index is kept: with slot 2 equipped and the spell going into slot 0, slot 2 stays
  // equipped.
  book.ApplyPresetSlots(slots, equipped >= 0 ? equipped : target, true);
  // While a craft waits for the player the game doesn't hand new spells to the battle.
  if (Game()->HasPendingCraftConflict()) Battle()->ApplyPlayerLoadout(book.GetEquipped(), false);
  ShootAtOnce(*spell);
  return true;
}

// The player wants to see the spell that he has just chosen. The wizard also looks for targets at once, or he
// would walk into his enemies first.
void CpiMode2ModeController::ShootAtOnce(const VelmoraItem& spell) {
  TD::Unit* wizard = Wizard();
  if (!wizard) return;
  wizard->AddEffect(_equipEffect);
  const ConfigSpellRecord* config = spell.GetSpellConfig();
  for (const engine::Ref<TD::Weapon>& weapon : wizard->Weapons()) {
    if (!weapon || !weapon->Radar()) continue;
    weapon->Radar()->Scan();
    // Every weapon with a radar scans, but only the one that the spell's record names is made
    // ready; without a record none is.
    if (config && engine::SameIgnoringCase(weapon->Id().Text(), config->WeaponId)) weapon->SetReadiness(1);
  }
}

}  // namespace Quillora::CpiMode2
