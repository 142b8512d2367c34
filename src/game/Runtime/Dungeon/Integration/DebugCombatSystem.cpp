/*
 * Plays a battle without fighting: encounters wait in a queue, and the Simulate calls raise the
 * events that a real fight would raise.
 */
#include "game/Runtime/Dungeon/Integration/DebugCombatSystem.h"

#include <limits>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "frameworks/core/Utils/Format.h"

namespace Quillora::Dungeon::Integration {

int DebugCombatSystem::GetCurrentRoomIndex() const {
  return std::numeric_limits<int>::max();
}

void DebugCombatSystem::StartEncounter(const EncounterData& data) {
  if (engine::IsBlank(data.EnemyId)) {
    return engine::Log::Warning("[DebugCombatSystem] StartEncounter ignored because enemyId is empty.");
  }
  _activeEncounters.push_back(data);
  // A new encounter also revives the player, but one ignored for its blank id does not.
  _isPlayerDefeated = false;
  engine::Log::Info(Orvo::Format(
      "[DebugCombatSystem] StartEncounter enemy={0} stage={1} wave={2} hpScale={3:0.##} atkScale={4:0.##}",
      data.EnemyId, data.Stage, data.Wave, data.Stats.Hp, data.Stats.Atk));
}

void DebugCombatSystem::SimulateKillNextEncounter() {
  if (_activeEncounters.empty()) return;
  // Taken out of the queue before the event, because a listener may start or end encounters and so
  // change the queue.
  const EncounterData next = std::move(_activeEncounters.front());
  _activeEncounters.pop_front();
  SimulateEnemyKilled(next.EnemyId);
}

// Leaves the queue alone, so ActiveEncounterCount stays the same when this is called directly.
void DebugCombatSystem::SimulateEnemyKilled(const std::string& enemyId) {
  if (!engine::IsBlank(enemyId)) OnEnemyKilled(enemyId);
}

void DebugCombatSystem::SimulatePlayerDefeated() {
  _isPlayerDefeated = true;
  OnPlayerDefeated();
}

}  // namespace Quillora::Dungeon::Integration
