#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>

#include "engine/base/Text.h"
#include "frameworks/core/Utils/DateUtils.h"
#include "game/Runtime/Dungeon/DungeonConfigRepository.h"
#include "game/Runtime/PlayerData/VelmoraPlayerDataManager.h"

// The player's keys and progress in the dungeons.

namespace Quillora::Dungeon::Persistence {

// Dungeon keys, kept in buckets that are filled up each day.
class IDungeonKeyInventory {
public:
  virtual ~IDungeonKeyInventory() = default;
  virtual int MaxPerBucket() const = 0;
  virtual Orvo::DateTime GetNextRefreshUtc() const = 0;
  virtual int GetAvailable(std::string_view bucketId) = 0;
  virtual bool TryConsume(std::string_view bucketId, int amount, std::string& failReason) = 0;
  virtual void Add(std::string_view bucketId, int amount) = 0;  // also beyond what a day brings
};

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

// Each dungeon has keys of its own, whatever item opens it.
struct DungeonKeyBucketResolver {
  static const std::string& Resolve(const Config::DungeonModeRow& mode) { return mode.ModeType; }
};

// Progress that ends with the scene, for trying things out.
class InMemoryDungeonProgressStore : public IDungeonProgressStore {
public:
  bool TryGetLastCompletedUtcTicks(std::string_view modeId, int64_t& utcTicks) const override {
    utcTicks = Get(_completedTicksByModeId, modeId);
    return _completedTicksByModeId.contains(modeId);
  }
  void SetLastCompletedUtcTicks(std::string_view modeId, int64_t utcTicks) override {
    _completedTicksByModeId.insert_or_assign(std::string(modeId), utcTicks);
  }
  int GetLastCompletedStage(std::string_view modeId) const override {
    return Get(_completedStageByModeId, modeId);
  }
  void SetLastCompletedStage(std::string_view modeId, int stage) override {
    _completedStageByModeId.insert_or_assign(std::string(modeId), std::max(stage, 0));
  }

private:
  template <class T>
  static T Get(const engine::AnyCaseMap<T>& values, std::string_view modeId) {
    auto found = values.find(modeId);
    return found == values.end() ? T() : found->second;
  }

  engine::AnyCaseMap<int64_t> _completedTicksByModeId;
  engine::AnyCaseMap<int> _completedStageByModeId;
};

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
  void Set(std::string_view modeId, T VelmoraDungeonProgressEntry::* field, T value);
  void Save();

  // Ids in any letter case.
  std::map<std::string, VelmoraDungeonProgressEntry, engine::AnyCaseLess> _progressByModeId;
  engine::Ref<VelmoraPlayerDataManager> _playerData;
  bool _isHeld = false, _hasUnsaved = false;
};

// The player's saved keys. A bucket is full when it is first asked for, and again at each new day, 00:00 UTC.
class PlayerDataDungeonKeyInventory : public IDungeonKeyInventory {
public:
  // Throws a std::runtime_error if there is no saved data to work with.
  explicit PlayerDataDungeonKeyInventory(int dailyResetKeys);

  int MaxPerBucket() const override { return _dailyResetKeys; }
  Orvo::DateTime GetNextRefreshUtc() const override;
  int GetAvailable(std::string_view bucketId) override;
  bool TryConsume(std::string_view bucketId, int amount, std::string& failReason) override;
  void Add(std::string_view bucketId, int amount) override;

private:
  bool RefillIfNewDay();                   // true if it changed anything
  int& Bucket(std::string_view bucketId);  // of today; saved if that is news
  void Save();

  const int _dailyResetKeys;
  std::map<std::string, int, engine::AnyCaseLess> _keysByBucketId;
  engine::Ref<VelmoraPlayerDataManager> _playerData;
};

}  // namespace Quillora::Dungeon::Persistence
