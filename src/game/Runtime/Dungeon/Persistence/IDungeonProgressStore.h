#pragma once

#include <cstdint>
#include <string_view>

namespace Quillora::Dungeon::Persistence {

// How far the player has come in each dungeon. Stages are counted through all chapters.
class IDungeonProgressStore {
public:
  virtual ~IDungeonProgressStore() = default;
  // When the last run ended, as engine::Time::UtcTicks tells it. False and 0 if there was none.
  virtual bool TryGetLastCompletedUtcTicks(std::string_view modeId, int64_t& utcTicks) const = 0;
  virtual void SetLastCompletedUtcTicks(std::string_view modeId, int64_t utcTicks) = 0;
  virtual int GetLastCompletedStage(std::string_view modeId) const = 0;  // 0: none yet
  virtual void SetLastCompletedStage(std::string_view modeId, int stage) = 0;
};

}  // namespace Quillora::Dungeon::Persistence
