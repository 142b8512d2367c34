#pragma once

#include <string>

namespace Quillora::Cpi {

class CpiTable;

// Where a film plays.
struct CpiStageConfig {
  int MapId = 101, MapStageSeed = 1;
  int RoomCount = 1;
  int StartRoom = 1;  // the first wave fights there, each later one a room further

  void Read(const CpiTable& table);  // its first row
};

// Enemies that come together. Rows with the same number form one wave.
struct CpiWaveConfig {
  int Wave = 1;
  std::string EnemyUnitId = "Slime";
  std::string EnemyConfigId = "Slime";  // whose stats they have
  float EnemyHpScale = 1, EnemyAtkScale = 1;
  float DelayTime = 0;  // seconds into the wave

  void Read(const CpiTable& table, int row);
};

}  // namespace Quillora::Cpi
