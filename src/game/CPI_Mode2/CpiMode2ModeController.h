#pragma once

#include "TDFramework/Core/VisualEffects.h"
#include "game/CPI/CpiModeController.h"
#include "game/CPI_Mode2/CpiMode2Config.h"

namespace Quillora {
class VelmoraInventorySystem;
}

namespace Quillora::CpiMode2 {

using CpiMode2RunState = Cpi::CpiRunState;
class CpiMode2CraftPresenter;

// Mode 2 for filming: the player crafts as often as he likes, is offered up to three spells each time, as the
// script says, and drags one onto the wizard, who fights on with it.
class CpiMode2ModeController : public Cpi::CpiModeController {
  COMPONENT(CpiMode2ModeController)
public:
  CpiMode2ModeController() : CpiModeController("CpiMode2") {}

  // What the next craft offers; from then on one of it can be chosen.
  bool TryGetCraftOptions(CpiMode2CraftOptionRow& row);
  // False unless it is dropped on the wizard, and if it wasn't offered.
  bool TryApplyCraftChoiceByDrop(const CpiMode2CraftSpellChoice& choice, engine::Vector2 dropScreenPosition,
                                 float acceptRadiusPixels);
  bool TryApplyCraftChoice(const CpiMode2CraftSpellChoice& choice);
  bool IsOnMainCharacter(engine::Vector2 screenPosition, float radiusPixels) const;

protected:
  bool TrySwapTables(std::string& error) override;
  void RestoreTables() override;
  bool TryLoadScript(Cpi::CpiStageConfig& stage, std::string& error) override;
  void OnInitialized() override;
  void ResetRun() override;
  void PauseRun(CpiMode2RunState state) override;

private:
  bool EquipSpell(VelmoraInventorySystem& book, const CpiMode2CraftSpellChoice& choice);
  void ShootAtOnce(const VelmoraItem& spell);
  void AdvanceCraftRow();

  engine::Ref<CpiMode2CraftPresenter> _craftPresenter;
  const Orvo::TextAsset *_stageConfigCsv = nullptr, *_waveConfigCsv = nullptr, *_craftConfigCsv = nullptr;
  // All three or none: then the game's own spells count.
  const Orvo::TextAsset *_spellConfigCsv = nullptr, *_attackSpellWeaponConfigCsv = nullptr,
                        *_defenseSpellEffectConfigCsv = nullptr;
  int _maxSpawnPerFrame = 4;
  float _spawnSpreadSeconds = 0.03f;  // between two enemies of a wave

  TD::TDEffect _equipEffect;  // on the wizard, with each new spell

  CpiMode2ConfigSnapshot _config;
  CpiMode2SpellConfigOverrideSnapshot _ownSpellTables;
  std::size_t _craftRowCursor = 0;
  const CpiMode2CraftOptionRow* _pendingCraftRow = nullptr;  // while the player chooses
};

}  // namespace Quillora::CpiMode2
