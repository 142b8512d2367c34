/*
 * Lists the saved fields of the dungeon data and puts loaded data in order. Key and progress
 * entries go through the same merge, which treats ids as equal if they differ only in letter case
 * or outer spaces. What sets the two apart is the function that picks the best values.
 */
#include "game/Runtime/PlayerData/Model/VelmoraDungeonModel.h"

#include <algorithm>

#include "engine/base/Text.h"

namespace Quillora {

DESCRIBE(VelmoraDungeonKeyEntry) {
  FIELDS(BucketId, Keys);
}
DESCRIBE(VelmoraDungeonProgressEntry) {
  FIELDS(ModeId, LastCompletedUtcTicks, LastCompletedStage);
}
DESCRIBE(VelmoraDungeonModel) {
  BASE(LocalBaseModel);
  FIELDS(LastRefreshDateKey, KeyEntries, ProgressEntries);
}

namespace {

// Leaves one entry for each id, which has the best of all; `takeBest` raises it to what another one has.
template <class Entry, class TakeBest>
void MergeById(std::vector<Entry>& entries, std::string Entry::* id, TakeBest takeBest) {
  // Entries keep the order in which their ids first appear. "Gold" with 3 keys and " gold " with 5
  // become one "Gold" with 5.
  std::vector<Entry> merged;
  for (const Entry& entry : entries) {
    std::string_view name = engine::Trim(entry.*id);
    if (name.empty()) continue;
    auto same = std::find_if(merged.begin(), merged.end(),
                             [&](const Entry& other) { return engine::SameIgnoringCase(other.*id, name); });
    if (same == merged.end()) {
      same = merged.emplace(merged.end());
      (*same).*id = name;
    }
    // Runs for the first entry too, against fresh defaults, so -4 keys become 0.
    takeBest(*same, entry);
  }
  entries = std::move(merged);
}

}  // namespace

void VelmoraDungeonModel::Normalize() {
  LastRefreshDateKey = std::max(0, LastRefreshDateKey);
  MergeById(KeyEntries, &VelmoraDungeonKeyEntry::BucketId,
            [](auto& best, const auto& entry) { best.Keys = std::max(best.Keys, entry.Keys); });
  MergeById(ProgressEntries, &VelmoraDungeonProgressEntry::ModeId, [](auto& best, const auto& entry) {
    // Time and stage are raised separately and may come from different entries.
    best.LastCompletedUtcTicks = std::max(best.LastCompletedUtcTicks, entry.LastCompletedUtcTicks);
    best.LastCompletedStage = std::max(best.LastCompletedStage, entry.LastCompletedStage);
  });
}

}  // namespace Quillora
