#pragma once

#include <string>

// The rows of the dungeon tables, with their values put in order: texts trimmed, numbers within their range.
namespace Quillora::Dungeon::Config {
inline namespace Models {

struct DungeonModeRow {
  std::string ModeType;  // its id
  std::string Name;
  float DurationSec = 0;
  int MaxStages = 0;
  int WavesPerStage = 1;
  std::string EntryCostId;
  float CooldownSec = 0;
  std::string UiBackgroundId;
  int GameplayMapId = 0;
  int GameplayMapChapterSeed = 0;
};

struct EntryCostRow {
  std::string Id;
  std::string KeyItemId;
  int KeyAmount = 0;
  int EnergyAmount = 0;

  // How many keys one entry costs.
  int Keys() const { return KeyItemId.empty() ? 0 : KeyAmount; }
};

// One kind of enemy in a wave.
struct StageWaveRow {
  std::string ModeId;
  int Chapter = 1;
  int Stage = 1;
  int Wave = 1;
  std::string EnemyId;
  std::string EnemySpawnSlots;
  float EnemyHpScale = 1;
  float EnemyAtkScale = 1;
};

struct StageRewardRow {
  std::string ModeId;
  int Chapter = 1;
  int Stage = 1;
  int Gold = 0;
  int Essence = 0;
};

}  // namespace Models
}  // namespace Quillora::Dungeon::Config
