/*
 * Lets another mode pause the battle, or take over its field and give it back.
 * ConfigureExternalCombatMap may set the next map; EnterExternalCombatMode then keeps a snapshot
 * of the campaign and lays that map, and ExitExternalCombatMode puts the snapshot back. Entering
 * again while in the mode keeps the first snapshot but lays the rooms anew.
 */
#include <algorithm>

#include "TDFramework/Units/UnitController.h"
#include "game/Runtime/Battle/Units/VelmoraCharacterController.h"
#include "game/Runtime/Battle/VelmoraBattleManager.h"

// How others borrow the campaign's battle.

namespace Quillora {

using engine::Vector3;

void VelmoraBattleManager::PauseByExternalSystem() {
  // Pauses aren't counted: a second one does nothing, and a single resume ends them all.
  if (!std::exchange(_isExternallyPaused, true)) SetMainAndEnemiesPause(true);
}

void VelmoraBattleManager::ResumeFromExternalSystem() {
  // The mark goes even if the battle isn't running; the units are then left as they are.
  if (std::exchange(_isExternallyPaused, false) && _isRunning) SetMainAndEnemiesPause(false);
}

void VelmoraBattleManager::ConfigureExternalCombatMap(int mapId, int mapStageSeed, int roomCount,
                                                      int startRoom) {
  _nextExternalMapRequest = ExternalMapRequest{std::max(mapId, 0), std::max(mapStageSeed, 0),
                                               std::max(roomCount, 1), std::max(startRoom, 1)};
}

void VelmoraBattleManager::EnterExternalCombatMode() {
  // Only the first entry may take the snapshot, since later the rooms are no longer the
  // campaign's. It must come before EnsureMainUnitAlive, which can replace the wizard and so lose
  // his place.
  if (!std::exchange(_isExternalCombatMode, true) && !_campaignSnapshot) {
    _campaignSnapshot = CampaignSnapshot{_rooms, _wave};
    if (IsMainCharacterAlive()) _campaignSnapshot->MainPosition = _main.Get()->Owner()->Position();
  }
  _wait = {};
  EnsureMainUnitAlive();
  _enemies.DeleteAllEnemies();
  ApplyExternalMapLayout();
}

void VelmoraBattleManager::ApplyExternalMapLayout() {
  _stains.ClearDeathStainEffects();
  // Without a request the present number of rooms is kept. A request serves one entry only.
  ExternalMapRequest map = _nextExternalMapRequest.value_or(ExternalMapRequest{.RoomCount = _rooms.Count()});
  _nextExternalMapRequest.reset();
  LayRooms(map.RoomCount, map.StartRoom);
  // Without a wizard only the rooms are laid.
  if (!_main.Get()) return;
  RebuildMapVisual(map.MapId, map.StageSeed);
  ResetMainForStageStart();
  ResetMainCharacterRuntimeForModeSwitch();
  SnapCameraToMainUnit();
  ConfigureMainCharacterCheckpointForCurrentRoom();
}

// Whoever comes or goes, the wizard starts clean and with all his hit points.
void VelmoraBattleManager::ResetMainCharacterRuntimeForModeSwitch() {
  EnsureMainUnitAlive();
  TD::Unit* wizard = _main.Get();
  if (!wizard) return;
  // The pets come back with GiveSpells below, which hands over the equipped ones.
  _main.TakeOffPets();
  _main.ClearBuffsAndDebuffs();
  if (VelmoraCharacterController* controller = _main.Controller())
    controller->BindUnit(wizard, _sides.EnemyTeam());
  GiveSpells(SpellsInSlots(), nullptr, true);
  wizard->ResetHP();
}

TD::Unit* VelmoraBattleManager::SpawnExternalEncounterEnemy(std::string_view enemyUnitId,
                                                            std::string_view enemyConfigId, float hpScale,
                                                            float atkScale, int preferredSlot) {
  // The caller must expect null outside this mode or while the battle isn't running.
  if (!_isRunning || !_isExternalCombatMode) return nullptr;
  int room = GetMainUnitRoomIndex();
  TD::Unit* enemy = SpawnEnemy(enemyUnitId, enemyConfigId, preferredSlot, room, hpScale, atkScale);
  _enemies.SpreadOut(room, _spawnGrid);
  return enemy;
}

// Enemies of the campaign are never touched.
void VelmoraBattleManager::ClearExternalEncounterEnemies() {
  if (_isExternalCombatMode) _enemies.DeleteLivingEnemies();
}

void VelmoraBattleManager::ExitExternalCombatMode() {
  // Leaving twice is harmless. When the mark was set there is a snapshot, which
  // RestoreCampaignSnapshot needs, as it reads it without a check.
  if (!std::exchange(_isExternalCombatMode, false)) return;
  _wait = {};
  _enemies.DeleteAllEnemies();
  EnsureMainUnitAlive();
  RestoreCampaignSnapshot();
  ResetMainCharacterRuntimeForModeSwitch();
  ConfigureMainCharacterCheckpointForCurrentRoom();
  AnnounceMainModeEntry();
}

void VelmoraBattleManager::RestoreCampaignSnapshot() {
  // Taken out, so that the next entry makes a new one.
  CampaignSnapshot left = *std::exchange(_campaignSnapshot, {});
  _stains.ClearDeathStainEffects();
  _rooms = left.Rooms;
  _wave = left.Wave;
  RebuildMapVisual(0, 0);

  if (TD::Unit* wizard = _main.Get()) {
    // He may have been dead when he left.
    Vector3 place(_rooms.GetRoomStartX(_rooms.CurrentRoom()), GetLaneY());
    if (left.MainPosition) place = *left.MainPosition;
    // Keeps him within the rooms, wherever his place came from.
    place.x = std::clamp(place.x, _rooms.StartX(), _rooms.EndX());
    wizard->Owner()->SetPosition(place);
  }

  SnapCameraToMainUnit();
  for (int room = 1; room <= _rooms.Count(); ++room) {
    if (!_rooms.IsSpawned(room) || _rooms.IsRoomCleared(room)) continue;
    // ExitExternalCombatMode has deleted the enemies, so rooms that were begun but not cleared
    // must be filled again. If room 1 is cleared, 2 begun and 3 untouched, only 2 is spawned here.
    _rooms.SetSpawned(room, false);
    SpawnRoomIfNeeded(room);
  }
}

}  // namespace Quillora
