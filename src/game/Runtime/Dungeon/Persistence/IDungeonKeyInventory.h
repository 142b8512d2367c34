#pragma once

#include <string>
#include <string_view>

#include "frameworks/core/Utils/DateUtils.h"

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

}  // namespace Quillora::Dungeon::Persistence
