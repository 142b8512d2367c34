#pragma once

#include <memory>
#include <string>

#include "engine/ui/Label.h"
#include "game/Runtime/Dungeon/Core/DungeonRunResult.h"

namespace Quillora {

class VelmoraBattleManager;
class VelmoraPrototypeGame;

namespace Dungeon {
struct DungeonSystem;
namespace Integration {
class DebugCombatSystem;
}
}  // namespace Dungeon

// Tries the rules of dungeons without a battle and without their screens: ./play dungeon_demo. Enemies fall
// on command, and everything that happens is told. Progress isn't kept, keys are.
class DungeonDemoBootstrap : public engine::Component {
  COMPONENT(DungeonDemoBootstrap)
public:
  ~DungeonDemoBootstrap() override;

  // What its buttons do.
  void Enter(std::string modeId);
  void KillEnemy();
  void DefeatPlayer();
  void ExitDungeon();

  bool TryOpenDungeon(std::string_view modeId, std::string& failReason);  // at its first stage

protected:
  void OnStart() override;
  void OnUpdate() override;
  void OnDestroy() override;

private:
  void ListenToSystem();
  void HandleRunEnded(const Dungeon::Core::DungeonRunResult& result);
  void Tell(const std::string& line);
  void Show(const std::string& line);

  engine::Ref<VelmoraPrototypeGame> _prototypeGame;      // may be none, both
  engine::Ref<VelmoraBattleManager> _mainBattleManager;  // it only stands still during a run
  int _maxKeysPerDungeonType = 2;
  engine::Ref<engine::Label> _txtStory;  // shows the last lines

  std::unique_ptr<Dungeon::DungeonSystem> _system;
  Dungeon::Integration::DebugCombatSystem* _debugCombatSystem = nullptr;  // the system's
  std::vector<std::string> _story;
};

}  // namespace Quillora
