#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "game/Runtime/Data/BattleProgress.h"

namespace engine {
class Camera;
}

namespace TD {
class Unit;
}

namespace Quillora {

class CurrencyWallet;
class UIFloatingTextManager;
class VelmoraInventorySystem;
struct VelmoraItem;

// Where an equipped spell stands in its cycle.
struct SpellStatus {
  bool IsActive = false;  // casting or in effect, else cooling down
  float RemainSeconds = 0;
  float TotalSeconds = 0;
};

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
  engine::Event<bool> OnBattleStateChanged;         // true: it runs, or was won
  // Where an enemy died, and what it paid. The wallet has the gold already.
  engine::Event<engine::Vector3, int64_t> OnMainModeEnemyKillGoldAwarded;
  engine::Event<int, int> OnMainModeEntryPreparing;  // the campaign is about to be shown at this stage
  engine::Event<int, int, bool> OnStageTransitionPreparing;  // next chapter and stage; after his death?

  // The campaign. All numbers count from 1; a stage has a wave for each of its rooms.
  int Chapter() const;
  int Stage() const;
  int Wave() const;
  BattleProgress GetProgress() const { return {Chapter(), Stage(), Wave()}; }
  int GetMaxWaveInStage() const;
  bool IsRunning() const;
  // An entry that was announced before anybody listened; once.
  bool TryConsumePendingMainModeEntryPreparing(int& chapter, int& stage);
  bool TryCheatMoveToChapterStage(int chapter, int stage, std::string& failReason);

  // The wizard.
  TD::Unit* MainUnit() const;  // may be none
  bool IsMainCharacterAlive() const;
  int GetMainUnitRoomIndex() const;
  // False for a spell of the other kind, one that isn't equipped, or while he is dead.
  bool TryGetMainAttackSpellStatus(const VelmoraItem* spell, SpellStatus& status) const;
  bool TryGetMainDefenseSpellStatus(const VelmoraItem* spell, SpellStatus& status) const;

  engine::Camera* BattleCamera() const;
  // Shows his healing, blocks and double casts. None: nobody does.
  void SetFloatingTextManager(UIFloatingTextManager* manager);

  // For the main game object.
  void SetStartChapterStage(int chapter, int stage);
  void Initialize(CurrencyWallet* wallet, VelmoraInventorySystem* inventory);
  void Tick(float dt);
  // Gives him what is in the slots; `item` only counts if they are all empty.
  void ApplyPlayerLoadout(const std::shared_ptr<VelmoraItem>& item, bool resetHp);
  void SuppressNextLoadoutHpReset();  // whatever the next call says
  // The same with another spell in one slot, which stays as it is.
  void ApplyPlayerLoadoutPreview(int slotIndex, const std::shared_ptr<VelmoraItem>& slotItem);

  // External combat mode. Map id and seed 0: those of the stage.
  bool IsExternalCombatMode() const;
  void ConfigureExternalCombatMap(int mapId, int mapStageSeed, int roomCount, int startRoom);
  void EnterExternalCombatMode();
  void ExitExternalCombatMode();
  // In the wizard's room; none if there is no such unit or the mode is off. Slots count from 1, row by row.
  TD::Unit* SpawnExternalEncounterEnemy(std::string_view enemyUnitId, std::string_view enemyConfigId,
                                        float hpScale, float atkScale, int preferredSlot);
  void ClearExternalEncounterEnemies();
  // He and his enemies stand still; their weapons go on.
  bool IsExternallyPaused() const;
  void PauseByExternalSystem();
  void ResumeFromExternalSystem();
};

}  // namespace Quillora
