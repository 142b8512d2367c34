/*
 * Turns each encounter of a dungeon into a unit on the field and reports its death, or the
 * wizard's, through callbacks. StartEncounter resolves the id, spawns the unit, listens to its
 * death and deletion, and puts it on a list; whichever comes first takes it off through Complete.
 * Several encounters can be open together, and EndEncounter closes them without reporting kills.
 * Both calls clear the wizard's defeat, so it has to be read before them.
 */
#include "game/Runtime/Dungeon/VelmoraSceneCombatSystem.h"

#include <algorithm>

#include "TDFramework/Core/TDObjectManager.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "frameworks/core/Utils/Format.h"
#include "game/Runtime/Battle/Units/LaneController.h"

namespace Quillora::Dungeon::Integration {

using engine::Log;
using engine::Trim;
using Orvo::Format;
using TD::TDObjectManager;

// The id is trimmed, then looked up in any letter case: "Thief " becomes Slime, while an unlisted
// "goblin" stays goblin. The fallback counts only for a blank id; whether such a unit exists isn't
// checked here.
std::string DungeonEnemyIdResolver::ResolveUnitId(std::string_view dungeonEnemyId,
                                                  std::string_view fallbackUnitId) {
  static const engine::AnyCaseMap<std::string> DUNGEON_ENEMY_TO_UNIT_ID = {{"thief", "Slime"},
                                                                           {"boss1", "Slime"}};
  dungeonEnemyId = Trim(dungeonEnemyId);
  if (dungeonEnemyId.empty()) {
    fallbackUnitId = Trim(fallbackUnitId);
    return std::string(fallbackUnitId.empty() ? DefaultFallbackUnitId : fallbackUnitId);
  }
  auto found = DUNGEON_ENEMY_TO_UNIT_ID.find(dungeonEnemyId);
  return found == DUNGEON_ENEMY_TO_UNIT_ID.end() ? std::string(dungeonEnemyId) : found->second;
}

VelmoraSceneCombatSystem::VelmoraSceneCombatSystem(VelmoraBattleManager* battleManager, Settings settings)
    : _settings(std::move(settings)), _battleManager(battleManager) {}

int VelmoraSceneCombatSystem::GetCurrentRoomIndex() const {
  return _battleManager ? _battleManager->GetMainUnitRoomIndex() : 1;
}

// Enemies --------------------------------------------------------------------------------------------------

void VelmoraSceneCombatSystem::StartEncounter(const EncounterData& data) {
  if (engine::IsBlank(data.EnemyId)) {
    return Log::Warning("[VelmoraSceneCombat] StartEncounter ignored because enemyId is empty.");
  }
  _isPlayerDefeated = false;
  // Looked up anew for each enemy, as the wizard's unit may have changed since the last one.
  WatchPlayer(FindPlayerUnit());

  std::string unitId = DungeonEnemyIdResolver::ResolveUnitId(data.EnemyId, _settings.FallbackEnemyUnitId);
  TD::Unit* enemy = SpawnInBattle(data, unitId);
  const bool isInBattle = enemy;
  if (!isInBattle) enemy = SpawnBeforePlayer(data, unitId);
  if (!enemy) {
    Log::Warning(Format("[VelmoraSceneCombat] Spawn failed for enemyId={0}. Simulate kill to keep flow.",
                        data.EnemyId));
    // Nothing is on the list yet, so this reports one kill, and does it before StartEncounter
    // returns: the listener is called back inside the caller's own call.
    return OnEnemyKilled(data.EnemyId);
  }

  EncounterRuntime encounter{data.EnemyId, enemy, isInBattle};
  // Complete finds the enemy only once, so a unit that was deleted or dismissed before isn't
  // counted as a kill.
  encounter.OnDie = enemy->OnDie.Add(this, [this, enemy] {
    if (std::optional<EncounterRuntime> killed = Complete(enemy)) OnEnemyKilled(killed->DungeonEnemyId);
  });
  // A unit that disappears without dying is just forgotten.
  encounter.OnDelete = enemy->OnDelete.Add(this, [this, enemy] { Complete(enemy); });
  _activeEncounters.push_back(std::move(encounter));
  Log::Info(
      Format("[VelmoraSceneCombat] StartEncounter dungeonEnemy={0} unit={1} stage={2} wave={3} "
             "hpScale={4:0.##} atkScale={5:0.##}",
             data.EnemyId, unitId, data.Stage, data.Wave, data.Stats.Hp, data.Stats.Atk));
}

TD::Unit* VelmoraSceneCombatSystem::SpawnInBattle(const EncounterData& data,
                                                  const std::string& unitId) const {
  constexpr int OnTheLane = 6;
  if (!_battleManager) return nullptr;
  return _battleManager->SpawnExternalEncounterEnemy(unitId, data.EnemyId, data.Stats.Hp, data.Stats.Atk,
                                                     data.SpawnSlot > 0 ? data.SpawnSlot : OnTheLane);
}

TD::Unit* VelmoraSceneCombatSystem::SpawnBeforePlayer(const EncounterData& data, std::string& unitId) const {
  TDObjectManager* manager = TDObjectManager::Instance();
  if (!manager) {
    Log::Warning("[VelmoraSceneCombat] TDObjectManager instance not found.");
    return nullptr;
  }

  TD::Unit* enemy = manager->CreateUnit(unitId);
  if (!enemy && unitId != _settings.FallbackEnemyUnitId) {
    // Changes the caller's string too, so that the log names the unit that really came.
    unitId = _settings.FallbackEnemyUnitId;
    enemy = manager->CreateUnit(unitId);
  }
  if (!enemy) return nullptr;

  enemy->ResetStatBonus();
  // A distance of 0.2 is raised to 0.5, which keeps the enemy off the wizard's own spot. Without a
  // living wizard it stays where it was created.
  if (const TD::Unit* player = FindPlayerUnit()) {
    const engine::Vector2 ahead(std::max(_settings.SpawnAheadDistance, 0.5f), _settings.SpawnVerticalOffset);
    enemy->Owner()->SetPosition(player->Owner()->Position().XY() + ahead);
  }
  if (!VelmoraEnemyConfigApplier::Apply(*enemy, data.EnemyId, data.Stats.Hp, data.Stats.Atk)) {
    Log::Warning(
        Format("[VelmoraSceneCombat] No enemy config '{0}': the enemy keeps the stats of its template.",
               data.EnemyId));
  }
  // Has to follow the stats, so that the HP are reset by the scaled values and not by the
  // template's.
  enemy->ResetHP();
  enemy->Play();
  return enemy;
}

// The one way off the list for a death, a deletion and EndEncounter. Whoever comes second for the
// same enemy gets nothing, and so has nothing to report.
std::optional<VelmoraSceneCombatSystem::EncounterRuntime> VelmoraSceneCombatSystem::Complete(
    const TD::Unit* enemy) {
  auto found = std::find_if(_activeEncounters.begin(), _activeEncounters.end(),
                            [enemy](const EncounterRuntime& e) { return e.EnemyUnit == enemy; });
  if (found == _activeEncounters.end()) return {};
  EncounterRuntime completed = std::move(*found);
  _activeEncounters.erase(found);
  if (completed.EnemyUnit) {
    completed.EnemyUnit->OnDie.Remove(completed.OnDie);
    completed.EnemyUnit->OnDelete.Remove(completed.OnDelete);
  }
  return completed;
}

void VelmoraSceneCombatSystem::EndEncounter() {
  // Nobody is told of those who are still there.
  for (const EncounterRuntime& encounter : std::vector(_activeEncounters)) {
    // Unsubscribes before the unit is deleted below, so that its OnDelete doesn't lead back here.
    // The loop needs its copy because this call erases from the list.
    Complete(encounter.EnemyUnit);
    const bool isHere = encounter.EnemyUnit && encounter.EnemyUnit->Owner()->IsActive();
    if (isHere && !encounter.IsInBattle) encounter.EnemyUnit->Delete();
  }
  _activeEncounters.clear();
  // Who has beaten the wizard can be seen until the battle moves elsewhere.
  if (_battleManager && !_isPlayerDefeated) _battleManager->ClearExternalEncounterEnemies();
  WatchPlayer(nullptr);
  // Cleared last, since the step with the battle's enemies above still depends on it.
  _isPlayerDefeated = false;
}

// The wizard -----------------------------------------------------------------------------------------------

TD::Unit* VelmoraSceneCombatSystem::FindPlayerUnit() const {
  // Tried in order: the battle's main unit, the one watched so far, then the first fit one of the
  // team. Inactive or dead units are passed over.
  auto isFine = [](const TD::Unit* unit) { return unit && unit->Owner()->IsActive() && unit->IsAlive(); };
  if (_battleManager && isFine(_battleManager->MainUnit())) return _battleManager->MainUnit();
  if (isFine(_playerUnit)) return _playerUnit;
  const TDObjectManager* manager = TDObjectManager::Instance();
  if (!manager) return nullptr;
  const TD::UnitList& team = manager->GetUnitsByTeam(_settings.PlayerTeamId);
  auto found = std::find_if(team.begin(), team.end(), isFine);
  return found == team.end() ? nullptr : *found;
}

void VelmoraSceneCombatSystem::WatchPlayer(TD::Unit* player) {
  // Leaving the old unit first keeps one death from being heard twice when the same wizard is
  // watched again. A null player only ends the watch.
  if (_playerUnit) _playerUnit->OnDie.Remove(this, &VelmoraSceneCombatSystem::HandlePlayerDied);
  _playerUnit = player;
  if (_playerUnit) _playerUnit->OnDie.Add(this, &VelmoraSceneCombatSystem::HandlePlayerDied);
}

void VelmoraSceneCombatSystem::HandlePlayerDied() {
  // The flag is already set when the listeners run, and a second death before it is cleared isn't
  // reported.
  if (!std::exchange(_isPlayerDefeated, true)) OnPlayerDefeated();
}

}  // namespace Quillora::Dungeon::Integration
