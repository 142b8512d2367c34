#pragma once

#include <map>
#include <string>
#include <vector>

#include "TDFramework/Units/Unit.h"
#include "game/CPI/CpiScript.h"

namespace Quillora {
class VelmoraBattleManager;
}

namespace Quillora::Cpi {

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
  // At most so many enemies appear in a frame, and each of a wave so much later than the one before.
  void SetPace(int maxSpawnPerFrame, float spreadSeconds);

  void Prewarm() const;  // has its enemies made ahead of time

  int Count() const { return static_cast<int>(_groups.size()); }
  int Current() const;                // as it is shown: 1 to Count, whatever its number in the table
  int Next() const { return _next; }  // counts from 0
  bool IsActive() const { return _isActive; }
  bool IsOver() const { return !_isActive && _next >= Count(); }

  void Restart();  // enemies on the field are no longer its business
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
