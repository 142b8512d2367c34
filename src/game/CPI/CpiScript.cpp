#include "game/CPI/CpiScript.h"

#include <algorithm>

#include "game/CPI/CpiTable.h"

namespace Quillora::Cpi {

void CpiStageConfig::Read(const CpiTable& table) {
  MapId = table.ReadInt(0, "MapId", 101, 0);
  MapStageSeed = table.ReadInt(0, "MapStageSeed", 1, 0);
  RoomCount = table.ReadInt(0, "RoomCount", 1, 1);
  StartRoom = std::min(table.ReadInt(0, "StartRoom", 1, 1), RoomCount);
}

void CpiWaveConfig::Read(const CpiTable& table, int row) {
  Wave = table.ReadInt(row, "Wave", row + 1, 1);
  EnemyUnitId = table.ReadString(row, "EnemyUnitId", "Slime");
  EnemyConfigId = table.ReadString(row, "EnemyConfigId", EnemyUnitId);
  EnemyHpScale = table.ReadFloat(row, "EnemyHpScale", 1, 0.01f);
  EnemyAtkScale = table.ReadFloat(row, "EnemyAtkScale", 1, 0.01f);
  DelayTime = table.ReadFloat(row, "DelayTime", 0, 0);
}

}  // namespace Quillora::Cpi
