#pragma once

#include <deque>

#include "game/Runtime/Dungeon/Integration/ICombatSystem.h"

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
