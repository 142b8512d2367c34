#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "TDFramework/Units/Unit.h"
#include "engine/base/Callback.h"
#include "game/Runtime/Battle/SpellLoadout.h"
#include "game/Runtime/Battle/Stage/BattleCamera.h"
#include "game/Runtime/Battle/Stage/BattleEnemies.h"
#include "game/Runtime/Battle/Stage/BattleMainUnit.h"
#include "game/Runtime/Battle/Stage/BattlePets.h"
#include "game/Runtime/Battle/Stage/BattleRooms.h"
#include "game/Runtime/Data/VelmoraDefine.h"

namespace Quillora {

class CurrencyWallet;
class VelmoraInventorySystem;
class VelmoraMapRenderer;
class VelmoraPlayerDataManager;
struct ConfigBattleStageWaveRecord;

// The campaign's battle: the wizard walks along a lane through the rooms of a stage and fights a wave of
// enemies in each. A cleared stage leads to the next one, his death one stage back. The main game object
// starts and steps it.
//
// Dungeons and other modes borrow the battle (external combat mode): the campaign waits, and goes on where it
// was left.
class VelmoraBattleManager : public engine::Component {
  COMPONENT(VelmoraBattleManager)
public:
  engine::Event<BattleProgress> OnProgressChanged;  // chapter, stage or wave
  engine::Event<bool> OnBattleStateChanged;         // true: it runs
  // Where an enemy died, and what it paid. The wallet has the gold already.
  engine::Event<engine::Vector3, int64_t> OnMainModeEnemyKillGoldAwarded;
  engine::Event<engine::Vector3, int64_t> OnWaveGemsAwarded;  // the same for a cleared wave
  engine::Event<> OnCampaignWon;                              // each time that the last stage is cleared
  engine::Event<int, int> OnMainModeEntryPreparing;  // the campaign is about to be shown at this stage
  engine::Event<int, int, bool> OnStageTransitionPreparing;  // next chapter and stage; after his death?
  // Listeners to OnStageTransitionPreparing cover the battle. By this they delay the next stage until it is
  // covered.
  void ProlongStageTransition(float seconds);

  // The campaign. All numbers count from 1; a stage has a wave for each of its rooms.
  int Chapter() const { return _chapter; }
  int Stage() const { return _stage; }
  int Wave() const { return _wave; }
  BattleProgress GetProgress() const { return {_chapter, _stage, _wave}; }
  BattleProgress GetComingProgress() const;  // in the stage that is being prepared, if any
  bool IsStageWon() const { return _wait.What == StageWait::For::StageClear; }  // until the next one comes
  int GetMaxWaveInStage() const;
  static bool IsKingsBattle(int chapter, int stage);  // the last one of its land
  // If the player looks at another screen, the wizard waits before a king's room, and a fight there stands
  // still.
  void SetWatched(bool isWatched) { _isWatched = isWatched; }
  bool IsWaitingForPlayer() const { return _waitsForPlayer || _holdsFight; }
  bool IsFightingKing() const;
  // After the last king's fall enemies hardly hurt any more.
  void SetKingdomSafe(bool isSafe) { _isKingdomSafe = isSafe; }
  std::string GetLandName(int chapter) const;  // "the Night Desert"; may be empty
  bool IsRunning() const { return _isRunning; }
  // Returns an OnMainModeEntryPreparing that was raised before anybody listened. Only once.
  bool TryConsumePendingMainModeEntryPreparing(int& chapter, int& stage);
  bool TryCheatMoveToChapterStage(int chapter, int stage, std::string& failReason);

  // The wizard.
  TD::Unit* MainUnit() const { return _main.Get(); }  // may be none
  bool IsMainCharacterAlive() const { return IsUnitAlive(_main.Get()); }
  int GetMainUnitRoomIndex() const;
  void Celebrate() { _main.Celebrate(); }  // until his next stage begins
  // False for a spell of the other kind, one that isn't equipped, or while he is dead.
  bool TryGetMainAttackSpellStatus(const VelmoraItem* spell, SpellStatus& status) const;
  bool TryGetMainDefenseSpellStatus(const VelmoraItem* spell, SpellStatus& status) const;

  engine::Camera* BattleCamera() const { return _camera.Get(); }
  const BattleRooms& Rooms() const { return _rooms; }
  const EnemySpawnGrid& SpawnGrid() const { return _spawnGrid; }
  // Shows his healing, blocks and double casts. Without a manager there are no such texts.
  void SetFloatingTextManager(UIFloatingTextManager* manager);

  // For the main game object.
  void SetStartChapterStage(int chapter, int stage);
  void Initialize(CurrencyWallet* wallet, VelmoraInventorySystem* inventory);
  void Tick(float dt);
  // Equips the wizard with the spells in the slots, or with `item` if all slots are empty.
  void ApplyPlayerLoadout(const std::shared_ptr<VelmoraItem>& item, bool resetHp);
  void SuppressNextLoadoutHpReset() { _suppressNextLoadoutHpReset = true; }  // whatever resetHp says
  // The same as if another spell were in one slot. The slot itself doesn't change.
  void ApplyPlayerLoadoutPreview(int slotIndex, const std::shared_ptr<VelmoraItem>& slotItem);

  // External combat mode. Map id and seed 0: those of the stage.
  bool IsExternalCombatMode() const { return _isExternalCombatMode; }
  void ConfigureExternalCombatMap(int mapId, int mapStageSeed, int roomCount, int startRoom);
  void EnterExternalCombatMode();
  void ExitExternalCombatMode();
  // Spawns an enemy in the wizard's room. None if there is no such unit or the mode is off. Slots count from
  // 1, row by row.
  TD::Unit* SpawnExternalEncounterEnemy(std::string_view enemyUnitId, std::string_view enemyConfigId,
                                        float hpScale, float atkScale, int preferredSlot);
  void ClearExternalEncounterEnemies();
  // While paused, the wizard and his enemies don't walk, but their weapons go on.
  bool IsExternallyPaused() const { return _isExternallyPaused; }
  void PauseByExternalSystem();
  void ResumeFromExternalSystem();

protected:
  void OnDestroy() override;

private:
  // A stage and its rooms.
  void BeginStage(int chapter, int stage);
  static int GetStageRoomCount(int chapter, int stage);
  VelmoraMapRenderer* Map();
  float GetLaneY();
  void LayRooms(int roomCount, int startRoom);
  void RebuildMapVisual(int mapIdOverride, int mapStageSeed);
  void UpdateRoomProgressFromCharacter();
  void UpdateRoomClearState();
  void ConfigureMainCharacterCheckpointForCurrentRoom();
  void AnnounceMainModeEntry();
  bool IsBeforeKing() const;
  void HoldFightWithKing();

  // Enemies and what they pay.
  void SpawnRoomIfNeeded(int room);
  void SpawnEnemiesForWaveRecord(int room, const ConfigBattleStageWaveRecord* row);
  TD::Unit* SpawnEnemy(std::string_view unitId, std::string_view configId, int slot, int room, float hpScale,
                       float atkScale);
  void HandleEnemyDied(int room, engine::Vector3 place);
  void GiveWaveGemReward(int room);

  // What follows a stage.
  void AdvanceStage();
  void StartWait(StageWait wait) { _wait = wait; }
  void CompleteWait();
  void StartStageTransition(int chapter, int stage, bool isDeathReturn);
  void HandleMainCharacterDied();
  BattleProgress ResolvePreviousStage() const;
  void SetMainAndEnemiesPause(bool pause);

  // The wizard.
  void SpawnMainUnit();
  void RespawnMainUnit();
  void EnsureMainUnitAlive();
  void ResetMainForStageStart();
  void ResetMainCharacterRuntimeForModeSwitch();
  VelmoraItems SpellsInSlots() const;
  // Equips him with these spells, or with `orElse` if there are none.
  void GiveSpells(VelmoraItems spells, const std::shared_ptr<VelmoraItem>& orElse, bool resetHp);
  void RebindMainUnitEvents();
  void RebindMainDoubleCastEvents();
  void HandleMainUnitHealed(double amount);
  void HandleMainUnitDamageNegated(TD::DamageNegateReason reason);
  void HandleMainUnitDoubleCastTriggered();
  void SnapCameraToMainUnit();

  // His pets.
  const BattleMainUnit::Pets& EquippedPets();
  void HandleEquippedPetsChanged();
  void SyncBattlePetsWithMainUnit(bool respawnAll);

  // External combat mode.
  void ApplyExternalMapLayout();
  void RestoreCampaignSnapshot();

  BattleSides _sides;
  BattleRooms _rooms;
  EnemySpawnGrid _spawnGrid;
  BattleEnemies _enemies;
  DeathStains _stains;
  BattleMainUnit _main;
  MainUnitTexts _texts;
  BattlePets _pets;
  Quillora::BattleCamera _camera;

  float _mainSpawnAnchorX = 0;  // how far before the first room he begins
  float _mainDefeatDelaySeconds = 2;
  float _stageClearCompleteDelaySeconds = 0.5f;
  float _stageTransitionDelaySeconds = 0.5f;
  bool _resetHpOnStageStart = true;
  engine::Ref<VelmoraMapRenderer> _mapRenderer;  // none: that on the same object

  CurrencyWallet* _wallet = nullptr;
  VelmoraInventorySystem* _inventory = nullptr;
  int _chapter = 1, _stage = 1, _wave = 1;
  bool _isRunning = false;
  StageWait _wait;
  bool _isWatched = true, _waitsForPlayer = false, _holdsFight = false;
  bool _isKingdomSafe = false;
  bool _suppressNextLoadoutHpReset = false;
  bool _hasPendingMainModeEntry = false;
  engine::Vector3 _lastFallenPlace;  // of an enemy
  std::vector<const ConfigBattleStageWaveRecord*> _waveRecordsBuffer;
  BattleMainUnit::Pets _equippedPetsBuffer;
  engine::Ref<VelmoraPlayerDataManager> _boundPlayerData;  // whose pets it watches

  bool _isExternallyPaused = false;
  bool _isExternalCombatMode = false;
  std::optional<ExternalMapRequest> _nextExternalMapRequest;
  std::optional<CampaignSnapshot> _campaignSnapshot;
};

}  // namespace Quillora
