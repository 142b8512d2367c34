#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "TDFramework/Units/Unit.h"
#include "engine/base/Text.h"

// The script of a film: its tables, its stage and its waves.

namespace Orvo {
struct TextAsset;
}

namespace Quillora {
class VelmoraBattleManager;
}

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

// A script as the makers of films write it, in a spreadsheet or by hand: cells between TABs or commas,
// columns found by the names in the first line, in any order and letter case. What is missing or unreadable
// takes its default.
class CpiTable {
public:
  // False with a sentence that begins with the title, such as "CpiMode4 Wave".
  static bool TryParse(const Orvo::TextAsset* csvAsset, std::string_view title, CpiTable& table,
                       std::string& error);

  int RowCount() const { return static_cast<int>(_rows.size()); }
  bool IsRowEmpty(int row) const;
  // None if there is no such cell.
  std::optional<std::string_view> TryGetString(int row, std::string_view column) const;

  // At least `min`, whether read or the default.
  int ReadInt(int row, std::string_view column, int fallback, int min) const;
  float ReadFloat(int row, std::string_view column, float fallback, float min) const;
  bool ReadBool(int row, std::string_view column, bool fallback) const;
  std::string ReadString(int row, std::string_view column, std::string_view fallback) const;

private:
  engine::AnyCaseMap<std::size_t> _columns;
  std::vector<std::vector<std::string>> _rows;
};

// The scripted waves of a mode, one after the other.
class CpiWaves {
public:
  // Rows of a wave table: CpiWaveConfig with a GetSpawnSlots. Waves come in the order of their numbers.
  template <class Rows>
  void SetRows(const Rows& rows) {
    _groups.clear();
    for (const auto& row : rows) AddRow(row, row.GetSpawnSlots());
    Restart();
  }
  // At most `maxSpawnPerFrame` enemies appear in a frame, and those of a wave `spreadSeconds` after each
  // other.
  void SetPace(int maxSpawnPerFrame, float spreadSeconds);

  void Prewarm() const;  // has its enemies made ahead of time

  int Count() const { return static_cast<int>(_groups.size()); }
  int Current() const;                // as it is shown: 1 to Count, whatever its number in the table
  int Next() const { return _next; }  // counts from 0
  bool IsActive() const { return _isActive; }
  bool IsOver() const { return !_isActive && _next >= Count(); }

  void Restart();  // enemies already on the field are no longer counted
  // False if nobody comes.
  bool SpawnNext(VelmoraBattleManager& battle);
  // Sends those who are due. The wave ends once all have come and fallen.
  void Tick(VelmoraBattleManager& battle, float dt);
  void ClearPending() { _pending.clear(); }

private:
  struct PendingEnemySpawn {
    std::string EnemyUnitId, EnemyConfigId;
    float EnemyHpScale, EnemyAtkScale;
    int SpawnSlot;
    float DelayRemaining;
  };
  using WaveSpawnGroup = std::vector<PendingEnemySpawn>;

  void AddRow(const CpiWaveConfig& row, const std::vector<int>& slots);
  void SpawnDue(VelmoraBattleManager& battle);

  std::map<int, WaveSpawnGroup> _groups;  // by wave number
  int _maxSpawnPerFrame = 1000;
  float _spreadSeconds = 0;

  int _next = 0;
  bool _isActive = false;
  WaveSpawnGroup _pending;
  std::vector<engine::Ref<TD::Unit>> _enemies;
};

}  // namespace Quillora::Cpi
