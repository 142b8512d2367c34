#pragma once

#include <map>
#include <string>

#include "engine/base/Text.h"
#include "hexgame/Config/ConfigStage.h"
#include "hexgame/Config/ConfigStageBuilding.h"
#include "hexgame/Tools/StageToolTable.h"

namespace Tarnholm {

// The stage editor's files: the very tables that the game reads.
class StageToolFiles {
public:
  using Stages = StageToolTable<ConfigStageRecord>;
  using StageBuildings = StageToolTable<ConfigStageBuildingRecord>;
  using Teams = std::map<std::string, BuildingTeam, engine::AnyCaseLess>;

  // Reads both tables anew. What makes no sense in them stays as it is, and is told.
  void LoadAllConfigs();
  // Replaces both files or none. False if they can't be written, or if somebody else has changed one since it
  // was loaded: the next try replaces that too.
  bool SaveAllConfigs();
  std::string Text() const { return StageText() + StageBuildingText(); }  // that a save would write
  bool IsSaved(std::string_view text) const { return text == _savedText; }
  const std::string& Message() const { return _message; }  // of the last call, a line; empty if all is well

  Stages& StageRecords() { return _stageRecords; }
  StageBuildings& StageBuildingRecords() { return _stageBuildingRecords; }
  const Teams& BuildingTeams() const {
    return _buildingTeams;
  }  // by id; empty if ConfigBuilding can't be read

  std::string GetConfigPath(std::string_view fileName) const;

  DESCRIBED(StageToolFiles)

private:
  std::string PathOf(std::string_view table) const;
  std::string ReadTable(std::string_view name);  // empty, and told, if there is none
  void LoadStageFile();
  void LoadStageBuildingFile();
  void RefreshBuildingTeamCache();
  std::string StageText() const;
  std::string StageBuildingText() const;
  void NoteProblem(std::string_view table, std::size_t line, std::string_view problem);  // or none

  std::string _configFolderRelative = "Assets/hexgame/tables";

  Stages _stageRecords;
  StageBuildings _stageBuildingRecords;
  Teams _buildingTeams;
  std::string _stageFile, _stageBuildingFile;  // what they held when last loaded or saved
  std::string _savedText;
  std::string _message;
  int _problems = 0;
};

}  // namespace Tarnholm
