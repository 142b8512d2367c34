#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/scene/SceneObject.h"
#include "engine/time/Task.h"

namespace TD {
class Unit;
}

namespace Tarnholm {

class BattleEnding;
class BattleIntroSequence;
class BuildingController;
class BuildingEnemySpawnGateController;
class BuildingManager;
class BuildingShopUI;
class DefeatLessons;
class HexGridBehaviour;
class PerkChoices;
struct BattleSnapshot;
struct ConfigStageBuildingRecord;
struct ConfigStageRecord;
struct HexCoord;

// Runs one battle: sets up board, buildings, gates and shop from the tables, counts what the enemy has left,
// and ends it as won or lost, with rewards and popup.
class StageManager : public engine::Component {
  COMPONENT(StageManager)
public:
  engine::Event<> OnWin, OnLose;

  static StageManager* InBattle();  // or none

  void StartStage(int stageId);
  // None after the battle's end, or while it can't be stored: during a drag, or in the moment of a perk
  // choice.
  std::optional<BattleSnapshot> TakeSnapshot() const;
  // Goes on with a stored battle, without the intro. False if something of it couldn't be set up.
  bool GoOnFrom(int stageId, const BattleSnapshot& snapshot);
  void CheckWinLose();  // won when nothing red lives
  void EndStage(bool isWin);
  bool IsEnded() const { return _isEnded; }
  bool IsOn() const { return !_waitingIntro && !_isEnded; }  // only then anybody earns or trains
  bool IsWon() const { return _isEnded && _redBuildingAlive <= 0 && _redEnemyAlive <= 0; }
  bool IsDecided() const;                         // the last gate has fallen
  BuildingShopUI* Shop() const { return _shop; }  // or none
  // Until the last gate has crumbled; 0 if none does, or outside a battle.
  static int SecondsUntilCrumbled();
  // False if no gate will send any more.
  bool TryGetNextEnemyIncomingTime(float& remainingSeconds) const;

  // The id of a building or enemy that no earlier stage has had, until the player has met it.
  const std::string& Newcomer() const { return _newcomer; }
  void Meet(const std::string& id);  // it counts as known from now on

  // Shows a message once the battle goes on. Not after its end, since the windows have cards in that place.
  engine::Task<> Tell(std::string text);
  // Shows a text over the board. Perk choices wait until this, or a message of Tell, has been read.
  void Announce(const engine::Vector3& place, std::string text, float seconds);
  void EnqueueTowerRogueliteChoice();
  void EnqueueLevelUpRogueliteChoice();

  static float NormalizeScale(float scale) { return scale > 0 ? scale : 1; }
  static void ApplyRedBuildingScale(TD::Unit* unit, float hpScale, float atkScale);

protected:
  void OnStart() override;
  void OnDestroy() override;

private:
  const ConfigStageRecord* SetupBoard(int stageId);  // none if there is no such stage
  BuildingController* SpawnBuilding(const ConfigStageBuildingRecord& row, const ConfigStageRecord& stage);
  HexCoord GetPlacementCoord(const ConfigStageBuildingRecord& row, const BuildingController& building) const;
  bool Fits(const BuildingController& building, HexCoord coord) const;
  void RegisterBuilding(BuildingController& building, const ConfigStageBuildingRecord& row);
  void SetupGates(int stageId);
  void HandleIntroFinished();
  bool RestoreBuildings(const BattleSnapshot& snapshot, const ConfigStageRecord& stage);
  bool RestoreFighters(const BattleSnapshot& snapshot);

  void RegisterEnemy(TD::Unit* unit);
  void Introduce(const TD::Unit& unit);
  void HandleRedEnemyDie(int rogueliteExp);
  void HandleRedBuildingDie(const BuildingController& building);

  int _stageId = 1;  // played at once with _autoStart
  engine::Ref<HexGridBehaviour> _gridBehaviour;
  engine::Ref<BuildingManager> _buildingManager;
  engine::Ref<BuildingShopUI> _shop;
  engine::Ref<PerkChoices> _perkChoices;
  engine::Ref<BattleEnding> _ending;
  engine::Ref<DefeatLessons> _lessons;
  engine::Ref<BattleIntroSequence> _introSequence;  // none: the battle begins at once
  float _enemySpawnRadius = 0.4f;
  bool _autoStart = true;

  struct Gate {
    engine::Ref<BuildingEnemySpawnGateController> controller;
    int index;  // its key in the stage's plans
  };
  int _activeStageId = 0;
  bool _waitingIntro = false;
  bool _isEnded = false;
  int _redBuildingAlive = 0;
  int _redEnemyAlive = 0;
  std::string _newcomer;
  std::vector<Gate> _gates;
  bool _hasGates = false;  // by the tables
};

}  // namespace Tarnholm
