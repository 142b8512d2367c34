/*
 * Keeps stage progress by mode and keys by bucket in maps, on top of the one dungeon record in the
 * player data. The constructors sync that data and load the maps; after that the maps lead, and
 * each Save rebuilds its own list in the record from them. Progress writes can be held back and
 * released as one. Keys are refilled on a new UTC day, which is noticed at construction or when a
 * bucket is next used.
 */
#include "game/Runtime/Dungeon/DungeonProgress.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/Text.h"
#include "frameworks/core/Utils/Format.h"

namespace Quillora::Dungeon::Persistence {

using engine::Trim;
using std::chrono::days;
using std::chrono::floor;

namespace {

// 20260131
int DateKey(std::chrono::sys_days day) {
  const std::chrono::year_month_day date(day);
  return static_cast<int>(date.year()) * 10000 + static_cast<int>(static_cast<unsigned>(date.month())) * 100 +
         static_cast<int>(static_cast<unsigned>(date.day()));
}

}  // namespace

PlayerDataDungeonProgressStore::PlayerDataDungeonProgressStore()
    : _playerData(VelmoraPlayerDataManager::InstanceOrNew()) {
  if (!_playerData) throw std::runtime_error("Dungeon player data is not ready.");
  _playerData->SetupSync();
  for (const VelmoraDungeonProgressEntry& entry : _playerData->Dungeon()->Model().ProgressEntries) {
    _progressByModeId[entry.ModeId] = entry;
  }
}

// A time of 0 stands for no completion and answers false, just like a mode without an entry.
bool PlayerDataDungeonProgressStore::TryGetLastCompletedUtcTicks(std::string_view modeId,
                                                                 int64_t& utcTicks) const {
  auto found = _progressByModeId.find(Trim(modeId));
  utcTicks = found == _progressByModeId.end() ? 0 : found->second.LastCompletedUtcTicks;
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
void PlayerDataDungeonProgressStore::Set(std::string_view modeId, T VelmoraDungeonProgressEntry::* field,
                                         T value) {
  const std::string id(Trim(modeId));
  if (id.empty()) return;
  VelmoraDungeonProgressEntry& progress = _progressByModeId[id];
  progress.ModeId = id;
  // T is spelled out because the 64-bit ticks and the plain 0 would otherwise deduce different
  // types. Negative values are stored as 0.
  value = std::max<T>(value, 0);
  // Writes just when the value differs from the old one. The latest value wins, even if it is
  // lower than the stored stage.
  if (std::exchange(progress.*field, value) != value) Save();
}

void PlayerDataDungeonProgressStore::ReleaseSaves() {
  // Must be cleared first, or Save would merely mark the change again.
  _isHeld = false;
  if (_hasUnsaved) Save();
}

void PlayerDataDungeonProgressStore::Save() {
  // Held, this remembers that a write is due; otherwise it clears the mark, as the write follows
  // now. Two changes during a hold thus cost one write at the release.
  _hasUnsaved = _isHeld;
  if (_isHeld) return;
  VelmoraPlayerDungeon& saved = *_playerData->Dungeon();
  saved.Model().ProgressEntries.clear();
  for (const auto& [mode, progress] : _progressByModeId) saved.Model().ProgressEntries.push_back(progress);
  saved.Save();
}

PlayerDataDungeonKeyInventory::PlayerDataDungeonKeyInventory(int dailyResetKeys)
    : _dailyResetKeys(std::max(dailyResetKeys, 0)), _playerData(VelmoraPlayerDataManager::InstanceOrNew()) {
  if (!_playerData) throw std::runtime_error("Dungeon player data is not ready.");
  _playerData->SetupSync();
  for (const VelmoraDungeonKeyEntry& entry : _playerData->Dungeon()->Model().KeyEntries) {
    _keysByBucketId[entry.BucketId] = entry.Keys;
  }
  // Comes after the loading, since the refill reaches only buckets that are already in the map.
  if (RefillIfNewDay()) Save();
}

Orvo::DateTime PlayerDataDungeonKeyInventory::GetNextRefreshUtc() const {
  // The coming UTC midnight; at midnight itself, the one a day later.
  return floor<days>(Orvo::DateUtils::UTCNow()) + days(1);
}

// Compares dates, so a day counts as new whenever it differs from the stored one. Keys are set and
// not added: 5 left over with a daily 3 become 3. The caller has to save when this answers true.
bool PlayerDataDungeonKeyInventory::RefillIfNewDay() {
  const int today = DateKey(floor<days>(Orvo::DateUtils::UTCNow()));
  if (std::exchange(_playerData->Dungeon()->Model().LastRefreshDateKey, today) == today) return false;
  for (auto& [bucket, keys] : _keysByBucketId) keys = _dailyResetKeys;
  return true;
}

// Refills if due, and starts an unknown bucket with the daily amount. Callers rule out blank ids
// first, and save again after changing the count through the reference.
int& PlayerDataDungeonKeyInventory::Bucket(std::string_view bucketId) {
  const bool isNewDay = RefillIfNewDay();
  auto [bucket, isNew] = _keysByBucketId.try_emplace(std::string(Trim(bucketId)), _dailyResetKeys);
  if (isNewDay || isNew) Save();
  return bucket->second;
}

// Even this query can refill, create a bucket and write the record.
int PlayerDataDungeonKeyInventory::GetAvailable(std::string_view bucketId) {
  return engine::IsBlank(bucketId) ? 0 : Bucket(bucketId);
}

bool PlayerDataDungeonKeyInventory::TryConsume(std::string_view bucketId, int amount,
                                               std::string& failReason) {
  failReason.clear();
  // Nothing to pay succeeds, even with a blank bucket id.
  if (amount <= 0) return true;
  if (engine::IsBlank(bucketId)) return engine::Refuse(failReason, "Invalid dungeon key bucket.");
  int& keys = Bucket(bucketId);
  // All or nothing: with 2 keys and a price of 3, both stay.
  if (keys < amount) {
    return engine::Refuse(failReason, Orvo::Format("Not enough dungeon keys for '{0}'. Remaining {1}/{2}.",
                                                   Trim(bucketId), keys, amount));
  }
  keys -= amount;
  Save();
  return true;
}

void PlayerDataDungeonKeyInventory::Add(std::string_view bucketId, int amount) {
  if (amount <= 0 || engine::IsBlank(bucketId)) return;
  int& keys = Bucket(bucketId);
  // Caps the sum without computing it, as it could overflow: 2147483640 keys plus 10 gain just 7.
  keys += std::min(amount, std::numeric_limits<int>::max() - keys);
  Save();
}

void PlayerDataDungeonKeyInventory::Save() {
  VelmoraPlayerDungeon& saved = *_playerData->Dungeon();
  saved.Model().KeyEntries.clear();
  for (const auto& [bucket, keys] : _keysByBucketId) saved.Model().KeyEntries.push_back({bucket, keys});
  saved.Save();
}

}  // namespace Quillora::Dungeon::Persistence
