#pragma once

#include <limits>
#include <map>
#include <optional>
#include <string>

#include "engine/base/Callback.h"
#include "frameworks/core/LocalPlayerData/LocalPlayerData.h"
#include "frameworks/core/Utils/DateUtils.h"

namespace Orvo {

// Times are seconds since 1970.
template <class T>
struct InventoryItem {
  int Count = 0;
  int64_t CreateTime = DateUtils::UtcSecondNow();
  int64_t LastUpdate = CreateTime;
  T Param{};

  DESCRIBED_TEMPLATE(InventoryItem) { FIELDS(Count, CreateTime, LastUpdate, Param); }
};

template <class T>
struct InventoryModel : LocalBaseModel {
  std::map<std::string, InventoryItem<T>> AllItems;
  bool IsNew = true;
  int TotalCount = 0;
  int LimitCount = 0;  // of the total; 0: none

  DESCRIBED_TEMPLATE(InventoryModel) {
    BASE(LocalBaseModel);
    FIELDS(AllItems, IsNew, TotalCount, LimitCount);
  }
};

// Counts items by id; each may carry a parameter of its own, such as a level. Every change is saved at once.
template <class T>
class PlayerInventory : public PlayerBase<InventoryModel<T>> {
public:
  using Item = InventoryItem<T>;
  // For analytics, of all inventories: id, amount, new total, reason. Only changes with a reason count.
  using Log = engine::Event<const std::string&, int, int, const std::string&>;
  inline static Log LogEarn, LogSpend;

  engine::Event<const std::string&, int, int, const std::string&> OnCountChange;  // id, old, new, reason
  engine::Event<const T&> OnParamChange;

  using PlayerBase<InventoryModel<T>>::PlayerBase;
  using PlayerBase<InventoryModel<T>>::Load;
  using PlayerBase<InventoryModel<T>>::Save;

  // Also adds the items that the saved data lacks, without saving them or counting them in the total.
  void Load(const std::map<std::string, Item>& dcInitDeposit) {
    Load();
    _model.AllItems.insert(dcInitDeposit.begin(), dcInitDeposit.end());
  }

  // None, or 0, for what the player never had.
  Item* GetItem(const std::string& id) {
    auto found = _model.AllItems.find(id);
    return found == _model.AllItems.end() ? nullptr : &found->second;
  }
  int GetCount(const std::string& id) {
    Item* item = GetItem(id);
    return item ? item->Count : 0;
  }
  T GetParam(const std::string& id) {
    Item* item = GetItem(id);
    return item ? item->Param : T();
  }
  bool SetParam(const std::string& id, const T& param) {
    Item* item = GetItem(id);
    if (!item) return false;
    item->Param = param;
    OnParamChange(param);
    Save();
    return true;
  }

  bool IsNew() const { return _model.IsNew; }
  void SetNew(bool isNew) {
    _model.IsNew = isNew;
    Save();
  }
  int GetTotal() const { return _model.TotalCount; }
  int GetLimit() const { return _model.LimitCount; }
  void SetLimit(int value) {
    _model.LimitCount = value;
    Save();
  }

  // False if the total would pass its limit. Even then a new item gets an entry, with a count of 0.
  bool Add(const std::string& id, int count, const std::string& reason, std::optional<T> param = {}) {
    if (count <= 0) return false;
    Item& item = _model.AllItems[id];
    int limit = _model.LimitCount > 0 ? _model.LimitCount : std::numeric_limits<int>::max();
    if (_model.TotalCount > limit - count || item.Count > std::numeric_limits<int>::max() - count)
      return false;
    if (param) item.Param = std::move(*param);
    Change(id, item, count, reason);
    if (!reason.empty()) LogEarn(id, count, _model.TotalCount, reason);
    Save();
    return true;
  }
  // False if there are not that many.
  bool Subtract(const std::string& id, int count, const std::string& reason) {
    Item* item = GetItem(id);
    if (count <= 0 || !item || item->Count < count) return false;
    Change(id, *item, -count, reason);
    if (!reason.empty()) LogSpend(id, count, _model.TotalCount, reason);
    Save();
    return true;
  }

private:
  using PlayerBase<InventoryModel<T>>::_model;

  void Change(const std::string& id, Item& item, int by, const std::string& reason) {
    int old = item.Count;
    item.Count += by;
    item.LastUpdate = DateUtils::UtcSecondNow();
    _model.TotalCount += by;
    OnCountChange(id, old, item.Count, reason);
  }
};

}  // namespace Orvo
