/*
 * Keeps times and stages in two separate maps, so that either can be set for a mode without the
 * other. Nothing is written elsewhere, and what was set is gone with the object.
 */
#pragma once

#include "engine/base/Text.h"
#include "game/Runtime/Dungeon/Persistence/IDungeonProgressStore.h"

namespace Quillora::Dungeon::Persistence {

// Progress that ends with the scene, for trying things out.
class InMemoryDungeonProgressStore : public IDungeonProgressStore {
public:
  bool TryGetLastCompletedUtcTicks(std::string_view modeId, int64_t& utcTicks) const override {
    utcTicks = Get(_completedTicksByModeId, modeId);
    // Whether there is an entry decides, not the time in it.
    return _completedTicksByModeId.contains(modeId);
  }
  void SetLastCompletedUtcTicks(std::string_view modeId, int64_t utcTicks) override {
    _completedTicksByModeId.insert_or_assign(std::string(modeId), utcTicks);
  }
  int GetLastCompletedStage(std::string_view modeId) const override {
    return Get(_completedStageByModeId, modeId);
  }
  void SetLastCompletedStage(std::string_view modeId, int stage) override {
    // A negative stage is kept as 0, which means none yet.
    _completedStageByModeId.insert_or_assign(std::string(modeId), std::max(stage, 0));
  }

private:
  template <class T>
  static T Get(const engine::AnyCaseMap<T>& values, std::string_view modeId) {
    // A missing mode gives 0 and, unlike with operator[], adds no entry.
    auto found = values.find(modeId);
    return found == values.end() ? T() : found->second;
  }

  engine::AnyCaseMap<int64_t> _completedTicksByModeId;
  engine::AnyCaseMap<int> _completedStageByModeId;
};

}  // namespace Quillora::Dungeon::Persistence
