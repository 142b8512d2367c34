/*
 * Plays grouped enemies wave by wave. SetRows fills the groups through AddRow and rewinds;
 * SpawnNext copies the next group to the pending list, and Tick moves its members to the field as
 * their delays run out. A wave is active while somebody is pending or still standing, and its end
 * doesn't start another.
 */
#include "game/CPI/CpiWaves.h"

#include <algorithm>

#include "TDFramework/Core/TDObjectManager.h"
#include "game/Runtime/Battle/VelmoraBattleManager.h"
#include "game/Runtime/Dungeon/Integration/DungeonEnemyIdResolver.h"

namespace Quillora::Cpi {

using Dungeon::Integration::DungeonEnemyIdResolver;

void CpiWaves::AddRow(const CpiWaveConfig& row, const std::vector<int>& slots) {
  WaveSpawnGroup& group = _groups[row.Wave];
  for (int slot : slots) {
    // The unit id is resolved once here, so that Prewarm and SpawnDue name the same unit. Slots
    // below 1 become 1.
    group.push_back({DungeonEnemyIdResolver::ResolveUnitId(row.EnemyUnitId, "Slime"), row.EnemyConfigId,
                     row.EnemyHpScale, row.EnemyAtkScale, std::max(slot, 1), row.DelayTime});
  }
}

void CpiWaves::SetPace(int maxSpawnPerFrame, float spreadSeconds) {
  _maxSpawnPerFrame = std::max(maxSpawnPerFrame, 1);
  _spreadSeconds = std::max(spreadSeconds, 0.0f);
}

void CpiWaves::Prewarm() const {
  TD::TDObjectManager* field = TD::TDObjectManager::Instance();
  for (const auto& [wave, group] : _groups) {
    std::map<std::string, int> counts;
    for (const PendingEnemySpawn& enemy : group) ++counts[enemy.EnemyUnitId];
    for (const auto& [unitId, count] : counts) {
      if (field) field->InitUnitPool(unitId, count);
    }
  }
}

int CpiWaves::Current() const {
  // The inner max keeps the upper bound at 1 without waves, since clamp is undefined for bounds in
  // reverse.
  return _isActive ? _next : std::clamp(_next + 1, 1, std::max(Count(), 1));
}

void CpiWaves::Restart() {
  _next = 0;
  _isActive = false;
  _pending.clear();
  _enemies.clear();
}

bool CpiWaves::SpawnNext(VelmoraBattleManager& battle) {
  if (_next >= Count()) return false;
  _enemies.clear();
  _pending = std::next(_groups.begin(), _next)->second;
  for (std::size_t i = 0; i < _pending.size(); ++i) {
    _pending[i].DelayRemaining += _spreadSeconds * static_cast<float>(i);
  }
  // Called at once, so enemies without delay stand there before the first Tick and the check below
  // can tell whether anybody came.
  SpawnDue(battle);
  _isActive = !_pending.empty() || !_enemies.empty();
  if (_isActive) ++_next;
  return _isActive;
}

void CpiWaves::Tick(VelmoraBattleManager& battle, float dt) {
  if (!_isActive) return;
  // A negative dt counts as 0, so delays don't grow.
  for (PendingEnemySpawn& enemy : _pending) enemy.DelayRemaining -= std::max(dt, 0.0f);
  SpawnDue(battle);
  // An enemy has fallen if it is gone, switched off or dead; one test alone would miss units that
  // leave the field in another way.
  std::erase_if(_enemies, [](const engine::Ref<TD::Unit>& enemy) {
    return !enemy || !enemy->Owner()->IsActiveInHierarchy() || !enemy->IsAlive();
  });
  _isActive = !_pending.empty() || !_enemies.empty();
}

void CpiWaves::SpawnDue(VelmoraBattleManager& battle) {
  int left = _maxSpawnPerFrame;
  std::erase_if(_pending, [&](const PendingEnemySpawn& enemy) {
    // Those due but over the limit keep a delay of 0 or less and so go with a later call.
    if (enemy.DelayRemaining > 0 || left == 0) return false;
    --left;
    TD::Unit* unit = battle.SpawnExternalEncounterEnemy(
        enemy.EnemyUnitId, enemy.EnemyConfigId, enemy.EnemyHpScale, enemy.EnemyAtkScale, enemy.SpawnSlot);
    if (unit) _enemies.push_back(unit);
    return true;
  });
}

}  // namespace Quillora::Cpi
