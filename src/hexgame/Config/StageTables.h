#pragma once

#include "engine/describe/Describe.h"
#include "frameworks/core/ConfigSystem/ConfigDataTable.h"
#include "hexgame/Config/BuildingTables.h"
#include "hexgame/Config/TroopTables.h"

// The tables of stages and their enemies.

namespace Tarnholm {

// The name of each is also that of its unit template.
enum class EnemyId {
  None = 0,
  Normal1 = 1,
  Range1 = 2,
  Elite1 = 3,
  Wolf = 5,
  Range2 = 6,
  WinterWolf = 8,
  Bomb1 = 9,
  Bird1 = 10,
  AxeThrower = 11,
  RockTitan = 12,
  Sandshaman = 13,
  Rider1 = 14,
  Rider2 = 15,
  Elite2 = 16,
  Barrack = 17,
  Slime = 18,
  Scarecrow = 19,
  PotKing = 20,
  BoarBaron = 21,
  JellyKing = 22,
  CandleQueen = 23,
  Sheriff = 24,
  Coyote = 25,
  Lamplighter = 26,
  PondJelly = 27,
  OldStone = 28,
  FurClubber = 29,
  Snowballer = 30,
  SledgeRider = 31,
  IceArcher = 32,
  FrostChief = 33,
  GreenHood = 34,
  Ghost = 35,
  Lion = 36,
  WalkingCastle = 37,
  EmberWolf = 38,
  LavaJelly = 39,
  BoneBrute = 40,
  FireShaman = 41,
  HordeKing = 42,
  PumpkinJelly = 43,
  Owl = 44,
  Dozer = 45
};

// An enemy before its wave makes it stronger.
struct ConfigEnemyRecord {
  EnemyId Id = EnemyId::None;
  UnitClass Class = UnitClass::None;
  double HP = 0;
  float Speed = 0;
  double Attack = 0;
  float AttackSpeed = 0;
  float AttackRange = 0;
  int MaxReloadCount = 0;
  float ReloadTime = 0;
  int RogueliteExp = 0;  // for the perks of the battle
  DESCRIBED(ConfigEnemyRecord)
};

class ConfigEnemy : public Orvo::ConfigDataTable<ConfigEnemyRecord> {
public:
  const ConfigEnemyRecord* GetById(EnemyId id) const { return GetRecordByIndex("Id", id); }

protected:
  void RebuildIndex() override { RebuildIndexByField("Id"); }
};

enum class StageMode { Normal, Easy, Hard };

struct ConfigStageRecord {
  int Stage = 0;
  int Chapter = 0;
  std::string StageName;
  int StartGold = 0;
  int TotalRows = 0;     // the board's
  int BlueZoneRows = 0;  // from the bottom
  int RedZoneRows = 0;   // from the top
  int MaxTilesPerRow = 0;
  bool ClampToBottomRowBounds = false;
  bool Repeatable = false;  // may be played again once it is completed
  StageMode Mode = StageMode::Normal;
  std::string FirstReward;        // for the first completion; items as in "Coin:30"
  std::string ProgressionReward;  // after every battle, times its perk level
  std::string CompleteReward;     // for every win
  std::string Note;               // for designers
  float RedBuildingHpScale = 1;
  float RedBuildingAtkScale = 1;
  DESCRIBED(ConfigStageRecord)
};

class ConfigStage : public Orvo::ConfigDataTable<ConfigStageRecord> {
public:
  static constexpr int MaxStage = 100;  // the last that is offered

  const ConfigStageRecord* GetStage(int stage) const { return GetRecordByIndex("Stage", stage); }
  Orvo::RecordList<const ConfigStageRecord> GetStagesByChapter(int chapter) const {
    return GetRecordsByIndex("Chapter", chapter);
  }

protected:
  void RebuildIndex() override {
    RebuildIndexByField("Stage");
    RebuildIndexByField("Chapter", true);
  }
};

// A building that stands on a stage's board from the start.
struct ConfigStageBuildingRecord {
  int Stage = 0;
  BuildingId Id = BuildingId::Castle;
  int Star = 0;  // below 2: 1
  int Q = 0, R = 0;
  int GateIndex = 0;  // a gate's key in the tables of waves
  bool Locked = false;
  DESCRIBED(ConfigStageBuildingRecord)
};

class ConfigStageBuilding : public Orvo::ConfigDataTable<ConfigStageBuildingRecord> {
public:
  Orvo::RecordList<const ConfigStageBuildingRecord> GetStageBuildings(int stage) const {
    return GetRecordsByIndex("Stage", stage);
  }

protected:
  void RebuildIndex() override { RebuildIndexByField("Stage", true); }
};

// Some enemies of a wave. Rows of the same wave may begin later than it.
struct ConfigStageGateSpawnRecord {
  int Stage = 0;
  int GateIndex = 0;
  int WaveIndex = 0;
  float WaveDelay = 0;  // seconds after the wave before
  std::string EnemyId;  // or several, of which each enemy is one: "Normal1;Range1"
  int Count = 0;
  float SpawnInterval = 0;
  float HpScale = 0;  // times the enemy's own; 0: 1
  float AtkScale = 0;
  DESCRIBED(ConfigStageGateSpawnRecord)
};

// The waves that each gate sends once.
class ConfigStageGateSpawn : public Orvo::ConfigDataTable<ConfigStageGateSpawnRecord> {
public:
  Orvo::RecordList<const ConfigStageGateSpawnRecord> GetStageGateSpawns(int stage) const {
    return GetRecordsByIndex("Stage", stage);
  }

protected:
  void RebuildIndex() override { RebuildIndexByField("Stage", true); }
};

// Those that it repeats afterwards.
class ConfigStageGateSpawnLoop : public ConfigStageGateSpawn {};

// The boxes from which the battle's shop fills its places, beginning with a perk level.
struct ConfigStageShopPoolRecord {
  int Stage = 0;
  int RogueliteLevel = 0;
  std::string BoxIdSlot1, BoxIdSlot2, BoxIdSlot3;
  std::string Note;  // for designers
  DESCRIBED(ConfigStageShopPoolRecord)
};

class ConfigStageShopPool : public Orvo::ConfigDataTable<ConfigStageShopPoolRecord> {
public:
  using Rows = Orvo::RecordList<const ConfigStageShopPoolRecord>;

  // The box of the row whose level is nearest, of two the lower one. Empty if there is none.
  const std::string& GetBoxId(int stage, int rogueliteLevel, int slotIndex) const;
  static int FindNearestLevel(const Rows& rows, int targetLevel);  // -1 without rows
  // Slots beyond the third take the first box that is named.
  static const std::string& GetBoxIdForSlot(const ConfigStageShopPoolRecord& row, int slotIndex);

protected:
  void RebuildIndex() override { RebuildIndexByField("Stage", true); }
};

}  // namespace Tarnholm
