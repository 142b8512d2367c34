/*
 * Offers three ways to take the battle from the campaign and to hold it while a result is shown.
 * The plain adapter and the stub use one switch for pause and hold, so releasing either releases
 * both. The dungeon adapter keeps them apart: pausing changes the battle's mode, and only the hold
 * stops it.
 */
#pragma once

#include "game/Runtime/Battle/VelmoraBattleManager.h"
#include "game/Runtime/Dungeon/Integration/IMainBattleController.h"

namespace Quillora::Dungeon::Integration {

// Freezes the campaign's battle as it is.
class VelmoraMainBattleControllerAdapter : public IMainBattleController, public IMainBattleHoldController {
public:
  explicit VelmoraMainBattleControllerAdapter(VelmoraBattleManager* battleManager)
      : _battleManager(battleManager) {}

  void Pause() override { SetHoldState(true); }
  void Resume() override { SetHoldState(false); }
  bool IsPaused() const override { return _battleManager && _battleManager->IsExternallyPaused(); }
  // Pause and Resume of this class end up here too. Without a battle manager it does nothing, and
  // IsPaused stays false.
  void SetHoldState(bool isHeld) override {
    if (!_battleManager) return;
    isHeld ? _battleManager->PauseByExternalSystem() : _battleManager->ResumeFromExternalSystem();
  }

protected:
  engine::Ref<VelmoraBattleManager> _battleManager;
};

// Borrows the battle for the dungeon's own enemies, on a map of their own. Only the hold freezes it.
class VelmoraMainBattleDungeonModeAdapter : public VelmoraMainBattleControllerAdapter {
public:
  using VelmoraMainBattleControllerAdapter::VelmoraMainBattleControllerAdapter;

  // SetHoldState is inherited unchanged, so during a run the external mode is on and the hold is
  // off; after the run both are on until the campaign resumes.
  void Pause() override {
    if (_battleManager) _battleManager->EnterExternalCombatMode();
  }
  void Resume() override {
    if (_battleManager) _battleManager->ExitExternalCombatMode();
  }
  // Tells of the mode and not of the hold.
  bool IsPaused() const override { return _battleManager && _battleManager->IsExternalCombatMode(); }
};

// For scenes without a battle.
class MainBattleControllerStub : public IMainBattleController, public IMainBattleHoldController {
public:
  void Pause() override { _isPaused = true; }
  void Resume() override { _isPaused = false; }
  bool IsPaused() const override { return _isPaused; }
  void SetHoldState(bool isHeld) override { _isPaused = isHeld; }

private:
  bool _isPaused = false;
};

}  // namespace Quillora::Dungeon::Integration
