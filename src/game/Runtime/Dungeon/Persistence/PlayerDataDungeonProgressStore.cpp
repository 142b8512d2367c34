/*
 * Copies the saved entries into a map when it is made, answers from that map, and writes all of it
 * back when a value changes. While saves are held a change is only noted, and ReleaseSaves then
 * writes everything at once.
 */
#include "game/Runtime/Dungeon/Persistence/PlayerDataDungeonProgressStore.h"

#include <algorithm>
#include <stdexcept>

namespace Quillora::Dungeon::Persistence {

using engine::Trim;

PlayerDataDungeonProgressStore::PlayerDataDungeonProgressStore()
    : _playerData(VelmoraPlayerDataManager::InstanceOrNew()) {
  if (!_playerData) throw std::runtime_error("Dungeon player data is not ready.");
  _playerData->SetupSync();
  for (const VelmoraDungeonProgressEntry& entry : _playerData->Dungeon()->Model().ProgressEntries) {
    // If the saved list has a mode twice, the later entry wins.
    _progressByModeId[entry.ModeId] = entry;
  }
}

bool PlayerDataDungeonProgressStore::TryGetLastCompletedUtcTicks(std::string_view modeId,
                                                                 int64_t& utcTicks) const {
  auto found = _progressByModeId.find(Trim(modeId));
  utcTicks = found == _progressByModeId.end() ? 0 : found->second.LastCompletedUtcTicks;
  // An entry made by setting only a stage has no time yet, and so tells of no ended run.
  return utcTicks > 0;
}

int PlayerDataDungeonProgressStore::GetLastCompletedStage(std::string_view modeId) const {
  auto found = _progressByModeId.find(Trim(modeId));
  return found == _progressByModeId.end() ? 0 : found->second.LastCompletedStage;
}

void PlayerDataDungeonProgressStore::SetLastCompletedUtcTicks(std::string_view modeId, int64_t utcTicks) {
  Set(modeId, &VelmoraDungeonProgressEntry::LastCompletedUtcTicks, utcTicks);
}

void PlayerDataDungeonProgressStore::SetLastCompletedStage(std::string_view modeId, int stage) {
  Set(modeId, &VelmoraDungeonProgressEntry::LastCompletedStage, stage);
}

template <class T>
void PlayerDataDungeonProgressStore::Set(std::string_view modeId, T VelmoraDungeonProgressEntry::*field,
                                         T value) {
  const std::string id(Trim(modeId));
  if (id.empty()) return;
  VelmoraDungeonProgressEntry& progress = _progressByModeId[id];
  progress.ModeId = id;
  value = std::max<T>(value, 0);
  // The exchange gives the old value, so setting stage 5 where 5 already stands saves nothing.
  if (std::exchange(progress.*field, value) != value) Save();
}

void PlayerDataDungeonProgressStore::ReleaseSaves() {
  _isHeld = false;
  if (_hasUnsaved) Save();
}

void PlayerDataDungeonProgressStore::Save() {
  // Noted while held, cleared by a real save. ReleaseSaves has to lift the hold first, or this
  // would only note the change again.
  _hasUnsaved = _isHeld;
  if (_isHeld) return;
  VelmoraPlayerDungeon& saved = *_playerData->Dungeon();
  saved.Model().ProgressEntries.clear();
  for (const auto& [mode, progress] : _progressByModeId) saved.Model().ProgressEntries.push_back(progress);
  saved.Save();
}

}  // namespace Quillora::Dungeon::Persistence
