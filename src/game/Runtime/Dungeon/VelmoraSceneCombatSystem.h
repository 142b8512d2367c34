#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/Runtime/Battle/VelmoraBattleManager.h"
#include "game/Runtime/Dungeon/DungeonSystem.h"

namespace Quillora::Dungeon::Integration {

// Which unit fights as an enemy of the dungeon tables: the one of the same id, but for a few old names.
struct DungeonEnemyIdResolver {
  static constexpr const char* DefaultFallbackUnitId = "Slime";

  // The fallback stands in for a blank id.
  static std::string ResolveUnitId(std::string_view dungeonEnemyId, std::string_view fallbackUnitId);
};

// Lets a dungeon's enemies fight as units in the main battle. Where that can't bring them, they are placed
// before the wizard.
class VelmoraSceneCombatSystem : public ICombatSystem, public engine::Object {
public:
  struct Settings {
    std::string PlayerTeamId = "Blue";
    std::string FallbackEnemyUnitId = "Slime";
    float SpawnAheadDistance = 2.4f;  // at least 0.5
    float SpawnVerticalOffset = 0;
  };
  VelmoraSceneCombatSystem(VelmoraBattleManager* battleManager, Settings settings);  // the battle may be none
  ~VelmoraSceneCombatSystem() override { EndEncounter(); }

  bool IsPlayerDefeated() const override { return _isPlayerDefeated; }
  int GetCurrentRoomIndex() const override;
  void StartEncounter(const EncounterData& encounterData) override;
  void EndEncounter() override;

private:
  struct EncounterRuntime {
    std::string DungeonEnemyId;
    engine::Ref<TD::Unit> EnemyUnit;
    bool IsInBattle = false;  // spawned by the main battle, which also removes it
    engine::ListenerToken OnDie, OnDelete;
  };

  TD::Unit* SpawnInBattle(const EncounterData& data, const std::string& unitId) const;
  TD::Unit* SpawnBeforePlayer(const EncounterData& data, std::string& unitId) const;
  std::optional<EncounterRuntime> Complete(const TD::Unit* enemy);  // none if that had happened
  TD::Unit* FindPlayerUnit() const;
  void WatchPlayer(TD::Unit* player);
  void HandlePlayerDied();

  const Settings _settings;
  engine::Ref<VelmoraBattleManager> _battleManager;
  std::vector<EncounterRuntime> _activeEncounters;
  engine::Ref<TD::Unit> _playerUnit;  // whose death it waits for
  bool _isPlayerDefeated = false;
};

}  // namespace Quillora::Dungeon::Integration
