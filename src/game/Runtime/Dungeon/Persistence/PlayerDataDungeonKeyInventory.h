#pragma once

#include <map>

#include "engine/base/Text.h"
#include "game/Runtime/Dungeon/Persistence/IDungeonKeyInventory.h"
#include "game/Runtime/PlayerData/VelmoraPlayerDataManager.h"

namespace Quillora::Dungeon::Persistence {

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
