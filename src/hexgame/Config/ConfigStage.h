#pragma once

#include "frameworks/core/ConfigSystem/ConfigDataTable.h"

namespace Tarnholm {

enum class StageMode { Normal, Easy, Hard };
DESCRIBED_ENUM(StageMode)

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

}  // namespace Tarnholm
