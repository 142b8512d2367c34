#pragma once

#include <deque>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/scene/SceneObject.h"
#include "hexgame/Config/StageTables.h"
#include "hexgame/PlayerData/TholmUtils.h"
#include "hexgame/UI/UIPerks.h"

// A battle from its beginning to its rewards.

namespace TD {
class Unit;
}

namespace Tarnholm {

class BattleIntroSequence;
class BuildingController;
class BuildingEnemySpawnGateController;
class BuildingManager;
class BuildingShopUI;
class HexGridBehaviour;
struct BattleSnapshot;
struct HexCoord;

// A cell of the board as scenes write it.
struct StageHexCoord {
  int Q = 0, R = 0;
  DESCRIBED(StageHexCoord)
};

// Enemies of one kind that come one after the other.
struct StageSpawnEntry {
  std::string EnemyId;  // or several, of which each enemy is one: "Normal1;Range1"
  int Count = 1;
  float SpawnInterval = 0;
  float HpScale = 1;
  float AtkScale = 1;
  float DelayOffset = 0;  // seconds after the wave's beginning
};

struct StageSpawnWave {
  float Delay = 0;  // seconds from the beginning of the wave before to that of this one
  std::vector<StageSpawnEntry> Spawns;
};

// What one gate sends.
struct StageGateSpawnConfig {
  StageHexCoord Coord;
  std::vector<StageSpawnWave> Waves;
};

// The plans of a stage's gates, by gate index.
using GateConfigMap = std::map<int, StageGateSpawnConfig>;
GateConfigMap BuildGateConfigMap(int stageId);      // the waves that come once
GateConfigMap BuildGateLoopConfigMap(int stageId);  // those that are repeated afterwards
GateConfigMap BuildGateConfigMapFromRecords(Orvo::RecordList<const ConfigStageGateSpawnRecord> rows);

// What the first frames of a battle there need is made ready while the player is still on the map.
void PrepareStage(int stageId);

// Runs one battle: sets up board, buildings, gates and shop from the tables, counts what the enemy has left,
// and ends it as won or lost, with rewards and popup.
class StageManager : public engine::Component {
  COMPONENT(StageManager)
public:
  engine::Event<> OnWin, OnLose;

  void StartStage(int stageId);
  // The battle as it stands; none while it is decided, or just now is neither here nor there.
  std::optional<BattleSnapshot> TakeSnapshot() const;
  // Goes on with such a battle, without its beginning. False if something of it couldn't be set up.
  bool GoOnFrom(int stageId, const BattleSnapshot& snapshot);
  void CheckWinLose();  // won when nothing red lives
  void EndStage(bool isWin);
  bool IsEnded() const { return _isEnded; }
  bool IsOn() const { return !_waitingIntro && !_isEnded; }  // only then anybody earns or trains
  bool IsWon() const { return _isEnded && _redBuildingAlive <= 0 && _redEnemyAlive <= 0; }
  BuildingShopUI* Shop() const { return _shop; }  // or none
  // False if no gate will send any more.
  bool TryGetNextEnemyIncomingTime(float& remainingSeconds) const;

  // What no stage before this one has had: a building, or somebody who hasn't come yet.
  const std::string& Newcomer() const { return _newcomer; }
  void Meet(const std::string& id);  // it is new no more

  // Perk choices are shown one after the other, and the battle stands still meanwhile.
  void EnqueueTowerRogueliteChoice() { Enqueue(UIRogueliteChoicePopup::Source::TowerDestroy); }
  void EnqueueLevelUpRogueliteChoice() {
    ++_levelChoices;
    Enqueue(UIRogueliteChoicePopup::Source::LevelUp);
  }

  static float NormalizeScale(float scale) { return scale > 0 ? scale : 1; }
  static void ApplyRedBuildingScale(TD::Unit* unit, float hpScale, float atkScale);

protected:
  void OnStart() override;
  void OnEnable() override;
  void OnUpdate() override;
  void OnDisable() override;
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
  void ShowLastStand(const BuildingController& building);  // of the horde's last building

  void Enqueue(UIRogueliteChoicePopup::Source source);
  void TryShowNextRogueliteChoice();
  void HandleRogueliteChoiceClosed();

  int _stageId = 1;  // played at once with _autoStart
  engine::Ref<HexGridBehaviour> _gridBehaviour;
  engine::Ref<BuildingManager> _buildingManager;
  engine::Ref<BuildingShopUI> _shop;
  engine::Ref<BattleIntroSequence> _introSequence;  // none: the battle begins at once
  float _enemySpawnRadius = 0.4f;
  bool _autoStart = true;

  struct Gate {
    engine::Ref<BuildingEnemySpawnGateController> controller;
    int index;  // of its plans
  };
  int _activeStageId = 0;
  bool _waitingIntro = false;
  bool _isEnded = false;
  int _redBuildingAlive = 0;
  int _redEnemyAlive = 0;
  bool _hasMetEnemies = false;
  std::string _newcomer;
  bool _isLastStandShown = false;
  std::vector<Gate> _gates;
  std::deque<UIRogueliteChoicePopup::Source> _pendingChoices;
  std::vector<RogueliteChoiceId> _offers;  // that an earlier run made for the first of them
  double _touchedAt = -1;                  // real time, while the battle was going on
  bool _choiceShowing = false;
  UIRogueliteChoicePopup::Source _shownChoice = UIRogueliteChoicePopup::Source::LevelUp;
  int _levelChoices = 0;  // that have come so far
};

// Pays the player for a battle that has ended, and notes what it means for his progress; all of it is saved
// together, so nothing is ever paid twice. Answers what he got for the battle.
//
// Every battle pays for its perk level. A win also pays for itself, and new stages won in a row pay more.
// What the first completion of a stage brings is shown in the menu afterwards.
std::vector<TholmItemInfo> PayStage(int stage, int rogueliteLevel, bool isWin);

// What a reward of the table ("Coin:20") comes to in a battle: skills make it more. None if it is nothing.
std::optional<TholmItemInfo> GetBattleReward(std::string_view text, double times = 1);

bool EndsStreak(int lostStage);  // whether a defeat there costs the player his wins in a row

}  // namespace Tarnholm
