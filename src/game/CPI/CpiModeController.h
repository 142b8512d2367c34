#pragma once

#include <optional>
#include <string>

#include "engine/base/Callback.h"
#include "engine/scene/SceneObject.h"
#include "game/CPI/CpiScript.h"
#include "game/Runtime/Config/BattleTables.h"
#include "game/Runtime/Data/VelmoraItem.h"

namespace Orvo {
struct TextAsset;
}

namespace Quillora {
class UIFloatingTextManager;
class VelmoraBattleManager;
class VelmoraPrototypeGame;
}  // namespace Quillora

namespace Quillora::Cpi {

enum class CpiRunState { Idle, Running, CompletedPaused, FailedPaused };

// What all modes for filming have in common. A mode borrows the game's own battle and plays scripted waves in
// it, the same each time; the campaign waits meanwhile. A run ends with its last wave or with the wizard, and
// stands still until it is started again.
//
// The mode's tables and spells are in place from its start until the scene goes. Nothing of it is ever saved:
// its scene says so to the main game object (IsCPI), and without that the mode refuses to begin.
class CpiModeController : public engine::Component {
  COMPONENT(CpiModeController)
public:
  engine::Event<CpiRunState> OnRunStateChanged;
  engine::Event<int, int> OnWaveChanged;  // the one that is shown, and how many there are

  // True if the mode is set up, by this or an earlier call. What hinders it is logged once.
  bool Initialize();
  bool IsInitialized() const { return _initialized; }
  // Starts with the first wave. True if a run is on afterwards.
  bool StartMode();
  void TickRuntime(float dt);

  CpiRunState RunState() const { return _runState; }
  bool IsRunning() const { return _runState == CpiRunState::Running; }
  virtual bool CanStartCraft() const { return IsRunning(); }
  int CurrentWave() const { return _waves.Current(); }
  int TotalWaveCount() const { return _waves.Count(); }

protected:
  // The name stands before what is logged: "CpiMode4".
  explicit CpiModeController(const char* name) : _name(name) {}

  void OnStart() override;
  void OnUpdate() override;
  void OnDestroy() override;

  // Replaces game tables by the mode's own, and restores them. This base does it for the table of enemies.
  virtual bool TrySwapTables(std::string& error);
  virtual void RestoreTables();
  // Reads the script: the stage and _waves are expected. The game is running by now.
  virtual bool TryLoadScript(CpiStageConfig& stage, std::string& error) = 0;
  virtual void OnInitialized() {}  // time to tell the screen
  // A run begins: before the battle is borrowed, and once the wizard stands in it. False: it can't.
  virtual void ResetRun() {}
  virtual bool BeginRun() { return true; }
  virtual bool TickRun(float dt) { return true; }  // each frame after the waves; false ends the run
  virtual void PauseRun(CpiRunState state);

  VelmoraPrototypeGame* Game() const { return _prototypeGame; }
  VelmoraBattleManager* Battle() const { return _battleManager; }
  TD::Unit* Wizard() const;  // none if he is gone or dead

  void LogError(std::string_view text) const;
  void LogWarning(std::string_view text) const;

  CpiWaves _waves;

private:
  bool Refuse(std::string_view reason);
  void UpdateWaves(float dt);
  bool TryStartNextWave();
  int RequiredRoom() const;  // the room that the wizard must reach first
  void TellWave() { OnWaveChanged(CurrentWave(), TotalWaveCount()); }
  void LendFloatingTexts(bool lend);
  void KeepSpells();
  void RestoreSpells();

  engine::Ref<VelmoraPrototypeGame> _prototypeGame;
  engine::Ref<VelmoraBattleManager> _battleManager;  // none: that of the game
  engine::Ref<UIFloatingTextManager> _floatingTextManager;
  const Orvo::TextAsset* _enemyConfigCsv = nullptr;  // none: the game's own enemies
  bool _autoStartOnPlay = true;

  const char* _name;
  std::string _lastRefusal;
  bool _initialized = false;
  CpiRunState _runState = CpiRunState::Idle;
  CpiStageConfig _stage;
  VelmoraEnemyConfigOverrideSnapshot _ownEnemies;
  bool _hasLentFloatingTexts = false;
  struct Spells {
    VelmoraItems Slots;
    int EquippedSlotIndex;
  };
  std::optional<Spells> _ownSpells;  // as the slots were before
};

}  // namespace Quillora::Cpi
