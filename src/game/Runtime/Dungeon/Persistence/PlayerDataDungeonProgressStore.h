#pragma once

#include <map>

#include "engine/base/Text.h"
#include "game/Runtime/Dungeon/Persistence/IDungeonProgressStore.h"
#include "game/Runtime/PlayerData/VelmoraPlayerDataManager.h"

namespace Quillora::Dungeon::Persistence {

// The player's saved progress.
class PlayerDataDungeonProgressStore : public IDungeonProgressStore {
public:
  // Throws a std::runtime_error if there is no saved data to work with.
  PlayerDataDungeonProgressStore();

  bool TryGetLastCompletedUtcTicks(std::string_view modeId, int64_t& utcTicks) const override;
  void SetLastCompletedUtcTicks(std::string_view modeId, int64_t utcTicks) override;
  int GetLastCompletedStage(std::string_view modeId) const override;
  void SetLastCompletedStage(std::string_view modeId, int stage) override;

  // Meanwhile changes are only remembered. What a run has won and what it costs are booked when the player
  // claims it; its progress has to go with them, or whoever kills the game in between would keep it for free.
  void HoldSaves() { _isHeld = true; }
  void ReleaseSaves();

private:
  template <class T>
  void Set(std::string_view modeId, T VelmoraDungeonProgressEntry::*field, T value);
  void Save();

  // Ids in any letter case.
  std::map<std::string, VelmoraDungeonProgressEntry, engine::AnyCaseLess> _progressByModeId;
  engine::Ref<VelmoraPlayerDataManager> _playerData;
  bool _isHeld = false, _hasUnsaved = false;
};

}  // namespace Quillora::Dungeon::Persistence
