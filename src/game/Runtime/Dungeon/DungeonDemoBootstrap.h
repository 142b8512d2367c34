#pragma once

#include <deque>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/Label.h"
#include "frameworks/core/Utils/DateUtils.h"
#include "game/Runtime/Dungeon/DungeonConfigRepository.h"
#include "game/Runtime/Dungeon/DungeonRun.h"
#include "game/Runtime/Dungeon/DungeonSystem.h"

namespace Quillora {
class VelmoraBattleManager;
class VelmoraPrototypeGame;
}  // namespace Quillora

namespace Quillora::Dungeon::Core {
class DungeonStateMachine;
}

namespace Quillora::Dungeon::Integration {

// No battle at all: enemies queue up and fall on command.
class DebugCombatSystem : public ICombatSystem {
public:
  int ActiveEncounterCount() const { return static_cast<int>(_activeEncounters.size()); }
  void SimulateKillNextEncounter();
  void SimulateEnemyKilled(const std::string& enemyId);
  void SimulatePlayerDefeated();

  bool IsPlayerDefeated() const override { return _isPlayerDefeated; }
  int GetCurrentRoomIndex() const override;  // beyond all rooms, so that no wave waits
  void StartEncounter(const EncounterData& encounterData) override;
  void EndEncounter() override { _activeEncounters.clear(); }

private:
  std::deque<EncounterData> _activeEncounters;
  bool _isPlayerDefeated = false;
};

}  // namespace Quillora::Dungeon::Integration

namespace Quillora {

// Tries the rules of dungeons without a battle and without their screens: ./play dungeon_demo. Enemies fall
// on command, and everything that happens is told. Progress isn't kept, keys are.
class DungeonDemoBootstrap : public engine::Component {
  COMPONENT(DungeonDemoBootstrap)
public:
  ~DungeonDemoBootstrap() override;
  static DungeonDemoBootstrap* Instance();  // none in other scenes
  void InitializeRuntime();
  bool IsReady() const { return _system != nullptr; }
  Dungeon::Core::DungeonStateMachine* StateMachine() const;  // none while it isn't ready

  // As the game's service has them.
  bool TryOpenDungeon(std::string_view modeId, std::string& failReason);  // at its first stage
  const std::vector<Dungeon::Config::DungeonModeRow>& GetDungeonModes();
  int GetAvailableKeysForMode(const Dungeon::Config::DungeonModeRow& mode);
  int GetMaxKeysPerMode();
  Orvo::DateTime GetNextKeyRefreshUtc();

  // What its buttons do.
  void Enter(std::string modeId);
  void KillEnemy();
  void DefeatPlayer();
  void ExitDungeon();

protected:
  void OnWake() override;
  void OnUpdate() override;
  void OnDestroy() override;

private:
  void ListenToSystem();
  void HandleRunEnded(const Dungeon::Core::DungeonRunResult& result);
  void ShowKeys();
  void Tell(const std::string& line);
  void Show(const std::string& line);

  engine::Ref<VelmoraPrototypeGame> _prototypeGame;      // may be none, both
  engine::Ref<VelmoraBattleManager> _mainBattleManager;  // it only stands still during a run
  int _maxKeysPerDungeonType = 2;
  engine::Ref<engine::Label> _txtStory;  // shows the last lines
  engine::Ref<engine::Label> _txtKeys;

  std::unique_ptr<Dungeon::DungeonSystem> _system;
  Dungeon::Integration::DebugCombatSystem* _debugCombatSystem = nullptr;  // the system's
  std::vector<std::string> _story;
};

}  // namespace Quillora
