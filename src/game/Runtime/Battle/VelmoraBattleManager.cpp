/*
 * Drives the campaign from Tick: the wizard's position opens rooms, an opened room spawns its
 * wave, and a spawned room without living enemies is cleared. When all rooms are cleared or he
 * dies, a timed wait leads through a transition to the next BeginStage. The rooms' spawned and
 * cleared states decide progress, and while _wait runs that progress stands still.
 * SetStartChapterStage has to come before Initialize, which builds the stored stage and lets Tick
 * work. External combat mode leaves Tick before deaths and rooms are looked at.
 */
#include "game/Runtime/Battle/VelmoraBattleManager.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Units/UnitController.h"
#include "engine/base/Log.h"
#include "engine/data/Store.h"
#include "game/Runtime/Battle/Units/VelmoraCharacterController.h"
#include "game/Runtime/Battle/VelmoraMapRenderer.h"
#include "game/Runtime/Battle/VelmoraTDResourceManager.h"
#include "game/Runtime/Config/BattleTables.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"
#include "game/Runtime/PlayerData/VelmoraPlayerDataManager.h"
#include "game/Runtime/Systems/CurrencyWallet.h"
#include "game/Runtime/Systems/QuilloraAnalyticsManager.h"
#include "game/Runtime/Systems/VelmoraInventorySystem.h"

namespace Quillora {

using engine::Log;
using engine::Vector3;
using Item = std::shared_ptr<VelmoraItem>;

DESCRIBE(VelmoraBattleManager) {
  PARTS(_sides, _rooms, _spawnGrid, _enemies, _stains, _main, _texts, _pets, _camera);
  FIELDS(_mainSpawnAnchorX, _mainDefeatDelaySeconds, _stageClearCompleteDelaySeconds,
         _stageTransitionDelaySeconds, _resetHpOnStageStart, _mapRenderer);
}

namespace {

// None until the tables are loaded.
const ConfigBattleStageWave* Stages() {
  return VelmoraConfigManager::BattleStageWave.get();
}

void Track(const char* event, void (*send)(int, int), int chapter, int stage) {
  Log::Info(fmt::format("[VelmoraBattleManager] Track {} for stage {}-{}.", event, chapter, stage));
  send(chapter, stage);
}

}  // namespace

// Life -----------------------------------------------------------------------------------------------------

void VelmoraBattleManager::SetStartChapterStage(int chapter, int stage) {
  // Only stores the numbers. The rooms and enemies come with the BeginStage in Initialize.
  _chapter = std::max(chapter, 1);
  _stage = std::max(stage, 1);
  _wave = 1;
}

void VelmoraBattleManager::Initialize(CurrencyWallet* wallet, VelmoraInventorySystem* inventory) {
  _wallet = wallet;
  _inventory = inventory;
  _isExternallyPaused = _holdsFight = false;
  SpawnMainUnit();
  // Without a wizard _isRunning stays false, so Tick does nothing.
  if (!_main.Get()) return;
  BeginStage(_chapter, _stage);
  AnnounceMainModeEntry();
  _isRunning = true;
  OnBattleStateChanged(true);
}

void VelmoraBattleManager::OnDestroy() {
  _texts.Clear();
  _main.TakeOffPets();
  _pets.Clear();
  _stains.ClearDeathStainEffects();
}

void VelmoraBattleManager::Tick(float dt) {
  if (!_isRunning) return;
  _texts.Flush(_main.Get());
  // Comes before the check for an external pause, so a king's fight is held or released during
  // such a pause too.
  HoldFightWithKing();
  if (_isExternallyPaused) return;
  const TD::Unit* wizard = _main.Get();
  // The limit is 0.45 of a room's width but at least 6: width 8 gives 3.6 and so 6, width 20 gives
  // 9. If Update returns true, all pets are spawned anew.
  if (_pets.Update(wizard ? wizard->Owner() : nullptr, std::max(_rooms.Width() * 0.45f, 6.0f), dt)) {
    SyncBattlePetsWithMainUnit(true);
  }
  // Runs before the wait is checked, so an enemy that dies during a wait still pays. It also
  // precedes UpdateRoomClearState, so the place of the last death is known when a wave's gems are
  // given.
  _enemies.CleanupEnemyList([this](int room, Vector3 place) { HandleEnemyDied(room, place); });

  if (_wait.IsRunning()) {
    // Tick ends here even if the wait is over. A stage that has just begun is first judged in the
    // next tick.
    if (_wait.Advance(dt)) CompleteWait();
    return;
  }

  if (wizard) _camera.Follow(wizard->Owner()->Position().x, _rooms, dt);
  if (_isExternalCombatMode) return;
  // However he lost his life, the battle goes on.
  if (!IsMainCharacterAlive()) return HandleMainCharacterDied();
  // Entering comes before clearing, because only a spawned room can be cleared. Both come before
  // AreAllCleared, so the last enemy's death ends the stage in the same tick.
  UpdateRoomProgressFromCharacter();
  UpdateRoomClearState();
  if (_rooms.AreAllCleared()) return AdvanceStage();
  // exchange returns the old value, so the pause is written in each tick of waiting and once more,
  // as false, in the tick after it. Otherwise the controllers' flags are left alone here.
  const bool waited = std::exchange(_waitsForPlayer, !_isWatched && IsBeforeKing());
  if (waited || _waitsForPlayer) SetMainAndEnemiesPause(_waitsForPlayer);
}

void VelmoraBattleManager::SetFloatingTextManager(UIFloatingTextManager* manager) {
  _texts.SetManager(manager);
  if (manager) manager->SetWorldCamera(_camera.Get());
}

// A stage and its rooms ------------------------------------------------------------------------------------

int VelmoraBattleManager::GetStageRoomCount(int chapter, int stage) {
  // At least 1, so a stage without rows, or without a table, still has a room to walk through.
  return Stages() ? std::max(Stages()->GetMaxWave(chapter, stage), 1) : 1;
}

BattleProgress VelmoraBattleManager::GetComingProgress() const {
  // During a StageClear or Defeat wait this is still the present stage, though a StageClear wait
  // already carries the next one.
  const bool isPreparing = _wait.What == StageWait::For::StageTransition;
  return isPreparing ? BattleProgress{_wait.Chapter, _wait.Stage, 1} : GetProgress();
}

int VelmoraBattleManager::GetMaxWaveInStage() const {
  return GetStageRoomCount(_chapter, _stage);
}

bool VelmoraBattleManager::IsKingsBattle(int chapter, int stage) {
  return Stages() && stage == Stages()->GetMaxStage(chapter);
}

bool VelmoraBattleManager::IsBeforeKing() const {
  const int room = _rooms.CurrentRoom();
  // With 5 rooms this is true in room 4 once it is cleared. The checkpoint there is unlocked by
  // then, so only the pause set in Tick keeps him from walking on.
  return IsKingsBattle(_chapter, _stage) && room == _rooms.Count() - 1 && _rooms.IsRoomCleared(room);
}

// No king falls unseen.
void VelmoraBattleManager::HoldFightWithKing() {
  TD::TDObjectManager* field = TD::TDObjectManager::Instance();
  const bool holds = !_isWatched && IsFightingKing() && IsMainCharacterAlive();
  // IsPause is written only when the answer changes, so a pause that somebody else has set isn't
  // overwritten in every tick. Without a field _holdsFight isn't updated either, and the change is
  // made up for once there is one.
  if (field && std::exchange(_holdsFight, holds) != holds) field->IsPause = holds;
}

bool VelmoraBattleManager::IsFightingKing() const {
  const int room = _rooms.CurrentRoom();
  return !_isExternalCombatMode && IsKingsBattle(_chapter, _stage) && room == _rooms.Count() &&
         !_rooms.IsRoomCleared(room);
}

std::string VelmoraBattleManager::GetLandName(int chapter) const {
  const auto* scenery = BattleCamera() ? BattleCamera()->GetComponent<BattleScenery>() : nullptr;
  return scenery ? scenery->NameOfMap(VelmoraMapRenderer::ResolveMapIdForChapter(chapter)) : "";
}

int VelmoraBattleManager::GetMainUnitRoomIndex() const {
  const TD::Unit* wizard = _main.Get();
  // Without an available wizard the current room is the answer, which
  // UpdateRoomProgressFromCharacter takes as no progress.
  return IsUnitAvailable(wizard) ? _rooms.GetRoomIndexByX(wizard->Owner()->Position().x)
                                 : _rooms.CurrentRoom();
}

VelmoraMapRenderer* VelmoraBattleManager::Map() {
  if (!_mapRenderer) _mapRenderer = GetComponent<VelmoraMapRenderer>();
  return _mapRenderer;
}

float VelmoraBattleManager::GetLaneY() {
  constexpr float DEFAULT_LANE_Y = 0;
  return Map() ? Map()->LaneY() : DEFAULT_LANE_Y;
}

void VelmoraBattleManager::LayRooms(int roomCount, int startRoom) {
  constexpr float DEFAULT_MAP_MIN_X = -4, DEFAULT_ROOM_WIDTH = 8;
  _rooms.Lay(roomCount, Map() ? Map()->MapMinX() : DEFAULT_MAP_MIN_X,
             Map() ? Map()->RoomWidth() : DEFAULT_ROOM_WIDTH, startRoom);
  _wave = _rooms.CurrentRoom();
}

void VelmoraBattleManager::RebuildMapVisual(int mapIdOverride, int mapStageSeed) {
  if (!Map()) return;
  Map()->Rebuild(VelmoraTDResourceManager::Instance(), _chapter, _stage, _rooms.Count(), _rooms.StartX(),
                 _rooms.Width(), mapIdOverride, mapStageSeed);
}

void VelmoraBattleManager::BeginStage(int chapter, int stage) {
  _texts.Clear();
  _chapter = std::max(chapter, 1);
  _stage = std::max(stage, 1);
  // A wait that is still running ends here, or it would later start another stage on top of this
  // one.
  _wait = {};
  _isExternalCombatMode = false;
  _nextExternalMapRequest.reset();
  _campaignSnapshot.reset();
  _stains.ClearDeathStainEffects();
  EnsureMainUnitAlive();
  // Without a living wizard the stage numbers are set, but no rooms are laid and OnProgressChanged
  // isn't raised.
  if (!IsMainCharacterAlive()) return;

  // The rooms come first: the map is built from their count, start and width, and enemies are
  // placed by the end of their room.
  LayRooms(GetStageRoomCount(_chapter, _stage), 1);
  _enemies.DeleteAllEnemies();
  RebuildMapVisual(0, 0);
  bool isLastStage = Stages() && _stage >= Stages()->GetMaxStage(_chapter);
  // The last stage of a chapter is followed by the next chapter's first, so that chapter's map is
  // prepared while this one is played.
  if (isLastStage) VelmoraMapRenderer::Prepare(*VelmoraTDResourceManager::Instance(), _chapter + 1);
  ResetMainForStageStart();
  SnapCameraToMainUnit();
  // UpdateRoomProgressFromCharacter spawns only rooms beyond the current one, so the first needs
  // its own call.
  SpawnRoomIfNeeded(1);
  ConfigureMainCharacterCheckpointForCurrentRoom();
  Track("LevelStarted", &QuilloraAnalyticsManager::LevelStarted, _chapter, _stage);
  OnProgressChanged(GetProgress());
}

void VelmoraBattleManager::UpdateRoomProgressFromCharacter() {
  int reached = GetMainUnitRoomIndex();
  // Progress goes only forward: if he is back in an earlier room, the current room and its
  // checkpoint stay.
  if (reached <= _rooms.CurrentRoom()) return;
  // One long step may lead through several rooms. From room 2 to room 4 it enters and spawns 3 and
  // 4, so no room is left without its wave.
  for (int room = _rooms.CurrentRoom() + 1; room <= reached; ++room) {
    _rooms.Enter(room);
    SpawnRoomIfNeeded(room);
  }
  ConfigureMainCharacterCheckpointForCurrentRoom();
}

void VelmoraBattleManager::UpdateRoomClearState() {
  for (int room = 1; room <= _rooms.Count(); ++room) {
    // A room that isn't spawned has no enemies either, so without the first test it would be
    // cleared before he gets there. The second one keeps a wave's gems from being paid again in
    // each tick.
    if (!_rooms.IsSpawned(room) || _rooms.IsRoomCleared(room) || _enemies.HasAliveEnemyInRoom(room)) continue;
    _rooms.SetCleared(room);
    if (_main.Controller()) _main.Controller()->MarkRoomWaveCompleted(room);
    GiveWaveGemReward(room);
    int wave = _rooms.ResolveProgressWaveFromClearedRooms();
    // The wave follows from the cleared rooms, and listeners hear of it only if the number has
    // changed.
    if (std::exchange(_wave, wave) != wave) OnProgressChanged(GetProgress());
  }
}

void VelmoraBattleManager::ConfigureMainCharacterCheckpointForCurrentRoom() {
  VelmoraCharacterController* controller = _main.Controller();
  if (!controller) return;
  int room = _rooms.CurrentRoom();
  if (_isExternalCombatMode || !_rooms.IsLaid()) {
    controller->ClearRoomCheckpoint();
  } else {
    // The cleared state is passed along, so that he isn't stopped in a room whose wave is already
    // gone.
    controller->ConfigureRoomCheckpoint(room, _rooms.GetRoomCheckpointX(room), _rooms.IsRoomCleared(room));
  }
}

void VelmoraBattleManager::AnnounceMainModeEntry() {
  // Set before the event, so a listener can consume it from within its handler, and one that comes
  // too late still finds it.
  _hasPendingMainModeEntry = true;
  OnMainModeEntryPreparing(_chapter, _stage);
}

bool VelmoraBattleManager::TryConsumePendingMainModeEntryPreparing(int& chapter, int& stage) {
  // The numbers are filled in even if nothing is pending. Only the result tells whether there was
  // an entry.
  chapter = _chapter;
  stage = _stage;
  return std::exchange(_hasPendingMainModeEntry, false);
}

// Numbers below 1 become 1 instead of failing. If the battle runs, the stage is rebuilt at once;
// if not, it is only stored for Initialize.
bool VelmoraBattleManager::TryCheatMoveToChapterStage(int chapter, int stage, std::string& failReason) {
  chapter = std::max(chapter, 1);
  stage = std::max(stage, 1);
  int lastChapter = Stages() ? std::max(Stages()->GetMaxChapter(), 1) : 1;
  int lastStage = Stages() ? std::max(Stages()->GetMaxStage(chapter), 1) : 1;
  failReason.clear();
  if (!Stages()) {
    failReason = "BattleStageWave config is not loaded.";
  } else if (chapter > lastChapter) {
    failReason = fmt::format("Chapter {} is out of range. Max chapter is {}.", chapter, lastChapter);
  } else if (stage > lastStage) {
    failReason = fmt::format("Stage {}-{} is out of range. Max stage in chapter {} is {}.", chapter, stage,
                             chapter, lastStage);
  } else if (_isExternalCombatMode) {
    failReason = "Cannot move main progress while external combat mode is active.";
  }
  if (!failReason.empty()) return false;

  if (_isRunning) {
    BeginStage(chapter, stage);
    AnnounceMainModeEntry();
  } else {
    SetStartChapterStage(chapter, stage);
  }
  return true;
}

// Enemies and what they pay --------------------------------------------------------------------------------

void VelmoraBattleManager::SpawnRoomIfNeeded(int room) {
  if (room < 1 || room > _rooms.Count() || _rooms.IsSpawned(room)) return;
  // Marked before anything is spawned, so each room gets its wave once per layout. If no enemy
  // comes of it, UpdateRoomClearState finds nobody alive and clears the room.
  _rooms.SetSpawned(room, true);
  int groups = Stages() ? Stages()->CopyRecords(_chapter, _stage, room, _waveRecordsBuffer) : 0;
  // A room without rows gets a single enemy with empty ids and scales of 1.
  if (groups == 0) SpawnEnemiesForWaveRecord(room, nullptr);
  for (const ConfigBattleStageWaveRecord* row : _waveRecordsBuffer) SpawnEnemiesForWaveRecord(room, row);
  _enemies.SpreadOut(room, _spawnGrid);
}

void VelmoraBattleManager::SpawnEnemiesForWaveRecord(int room, const ConfigBattleStageWaveRecord* row) {
  constexpr float StragglersAttack = 0.4f;
  std::vector<int> slots;
  if (row) slots = _spawnGrid.ParseSpawnSlots(row->EnemySpawnSlots);
  // A row that names no slots, or no row at all, means one enemy in slot 0.
  if (slots.empty()) slots.push_back(0);
  for (int slot : slots) {
    // In a safe kingdom a row's scale of 2 becomes 0.8. The hit points keep their scale.
    const float attack = row ? row->EnemyAtkScale * (_isKingdomSafe ? StragglersAttack : 1) : 1;
    TD::Unit* enemy = row ? SpawnEnemy(row->EnemyUnitId, "", slot, room, row->EnemyHpScale, attack)
                          : SpawnEnemy("", "", slot, room, 1, 1);
    // All slots of a row share one unit id, so the first failure ends the group.
    if (!enemy) return;
  }
}

TD::Unit* VelmoraBattleManager::SpawnEnemy(std::string_view unitId, std::string_view configId, int slot,
                                           int room, float hpScale, float atkScale) {
  float laneY = GetLaneY();
  BattleEnemies::Order order{unitId, configId, hpScale, atkScale, !_isExternalCombatMode, slot};
  engine::Vector2 place = _spawnGrid.ResolveEnemySpawnPosition(slot, _rooms.GetRoomEndX(room), laneY);
  TD::Unit* enemy = _enemies.Spawn(order, place, room, _sides, laneY);
  // An enemy that appears during an external pause has to begin paused, or it would walk while the
  // others stand.
  if (enemy && _isExternallyPaused && enemy->Controller()) enemy->Controller()->Pause = true;
  return enemy;
}

void VelmoraBattleManager::HandleEnemyDied(int room, Vector3 place) {
  _stains.SpawnDeathStain(place);
  // Kept for GiveWaveGemReward, as a cleared wave has no place of its own to show its gems at.
  _lastFallenPlace = place;
  if (_isExternalCombatMode || !engine::Expect(_wallet && Stages())) return;
  // Looked up by the room the enemy belonged to, which needn't be the one the wizard is in now.
  const ConfigBattleStageWaveRecord* row = Stages()->Get(_chapter, _stage, room);
  if (!row || row->RewardGold <= 0) return;
  _wallet->Add(CurrencyType::Gold, row->RewardGold);
  OnMainModeEnemyKillGoldAwarded(place, row->RewardGold);
}

void VelmoraBattleManager::GiveWaveGemReward(int room) {
  if (!engine::Expect(_wallet && Stages())) return;
  const ConfigBattleStageWaveRecord* row = Stages()->Get(_chapter, _stage, room);
  if (!row || row->RewardGem <= 0) return;  // many rooms pay none
  _wallet->Add(CurrencyType::Gem, row->RewardGem);
  OnWaveGemsAwarded(_lastFallenPlace, row->RewardGem);
}

// What follows a stage -------------------------------------------------------------------------------------

void VelmoraBattleManager::AdvanceStage() {
  engine::Store::Protect();
  BattleProgress next{_chapter, _stage + 1};
  if (Stages()) {
    Track("LevelCompleted", &QuilloraAnalyticsManager::LevelCompleted, _chapter, _stage);
    // If chapter 3 has 10 stages, 3-4 leads to 3-5 and 3-10 to 4-1. If 3 is also the last chapter,
    // 4-1 is replaced by 3-1 below.
    if (_stage >= Stages()->GetMaxStage(_chapter)) next = {_chapter + 1, 1};
  }
  if (!Stages() || next.Chapter > Stages()->GetMaxChapter()) {
    // There is nothing behind the last land: it begins again.
    next = {_chapter, 1};
    OnCampaignWon();
  }
  _main.Celebrate();
  StartWait({StageWait::For::StageClear, _stageClearCompleteDelaySeconds, next.Chapter, next.Stage});
  // With a delay of 0 the wait is over at once and needn't cost another tick.
  if (_wait.Advance(0)) CompleteWait();
}

void VelmoraBattleManager::CompleteWait() {
  // Emptied before the cases run, since they may start a wait of their own, which clearing it
  // afterwards would erase.
  StageWait done = std::exchange(_wait, {});
  switch (done.What) {
    case StageWait::For::Defeat: {
      BattleProgress previous = ResolvePreviousStage();
      return StartStageTransition(previous.Chapter, previous.Stage, true);
    }
    case StageWait::For::StageClear:
      return StartStageTransition(done.Chapter, done.Stage, false);
    case StageWait::For::StageTransition:
      if (done.IsDeathReturn) RespawnMainUnit();
      return BeginStage(done.Chapter, done.Stage);
    case StageWait::For::Nothing:
      return;
  }
}

void VelmoraBattleManager::StartStageTransition(int chapter, int stage, bool isDeathReturn) {
  // The wait has to run before the event is raised, because ProlongStageTransition, which
  // listeners call from their handlers, works only on a running transition.
  StartWait({StageWait::For::StageTransition, _stageTransitionDelaySeconds, chapter, stage, isDeathReturn});
  OnStageTransitionPreparing(chapter, stage, isDeathReturn);
  // A listener may have ended the wait.
  if (_wait.What == StageWait::For::StageTransition && _wait.Advance(0)) CompleteWait();
}

void VelmoraBattleManager::ProlongStageTransition(float seconds) {
  // Negative seconds count as 0, so a listener can lengthen the wait but not shorten it.
  if (_wait.What == StageWait::For::StageTransition) _wait.Remain += std::max(seconds, 0.0f);
}

void VelmoraBattleManager::HandleMainCharacterDied() {
  // The first wait wins: a death reported twice starts one defeat, and a death after the stage is
  // won doesn't undo the victory.
  if (!_isRunning || _wait.IsRunning()) return;
  if (_main.Get()) _stains.SpawnDeathStain(_main.Get()->Owner()->Position());
  if (_isExternalCombatMode) return;  // that's for whoever borrowed the battle
  Track("LevelFailed", &QuilloraAnalyticsManager::LevelFailed, _chapter, _stage);
  StartWait({StageWait::For::Defeat, _mainDefeatDelaySeconds});
}

BattleProgress VelmoraBattleManager::ResolvePreviousStage() const {
  if (_stage > 1) return {_chapter, _stage - 1};
  // From 2-1 he falls back to the last stage of chapter 1, and from 1-1 he has nowhere to go and
  // repeats it.
  if (_chapter > 1) return {_chapter - 1, Stages() ? std::max(Stages()->GetMaxStage(_chapter - 1), 1) : 1};
  return {1, 1};
}

void VelmoraBattleManager::SetMainAndEnemiesPause(bool pause) {
  // This stops the controllers one by one, whereas HoldFightWithKing sets the pause of the whole
  // field.
  if (_main.Get() && _main.Get()->Controller()) _main.Get()->Controller()->Pause = pause;
  _enemies.SetPause(pause);
}

}  // namespace Quillora
