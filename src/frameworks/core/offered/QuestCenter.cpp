/*
 * Applies a reported action to the quest items of all registered models and passes the result on.
 * The public point methods differ only in the rule they hand to Report, which finds the running
 * items, lets the rule change them and notes the models touched. After that walk it saves those
 * models where they allow it and calls their listeners. Models and listeners live in two maps
 * under the same keys, shared by all callers.
 */
#include "frameworks/core/offered/QuestCenter.h"

#include <algorithm>
#include <limits>
#include <map>
#include <optional>
#include <utility>

#include "engine/base/Log.h"
#include "engine/base/ProcessState.h"
#include "frameworks/core/Utils/DateUtils.h"

namespace Orvo {

DESCRIBE(QuestItem) {
  FIELDS(Id, Action, Point, MaxStreakPoint, StartTime, EndTime, UpdateTime, LstClaimedMilestones);
}
DESCRIBE(QuestModel) {
  BASE(LocalBaseModel);
  FIELDS(CanSaveAsModel, DctItems);
}

namespace {

constexpr int MaxPoint = std::numeric_limits<int>::max();

std::map<std::string, std::shared_ptr<QuestModel>> models;
// Kept apart from the models, so listeners can be added before their model and stay when it is
// replaced or removed.
std::map<std::string, engine::Event<const std::string&, int>> callbacks;

const engine::ProcessState forgetQuestCenter([] {
  models.clear();
  callbacks.clear();
});

// A model touched during one report. The shared pointer keeps it alive even if a listener removes
// it from the map before its turn.
struct Change {
  std::string modelKey;
  std::shared_ptr<QuestModel> model;
  int toListeners;
};

// Both ends are inclusive: an item with EndTime 100 still counts at second 100.
bool TakesPart(const QuestItem& item, const std::string& action, int64_t now) {
  return item.Action == action && (item.StartTime <= 0 || item.StartTime <= now) &&
         (item.EndTime <= 0 || item.EndTime >= now);
}

// The rule advances one item and answers what its listeners get, or none if it left the item as it was.
void Report(const std::string& action, const std::function<std::optional<int>(QuestItem&)>& rule,
            bool endsAtFullItem = false) {
  int64_t now = DateUtils::UtcSecondNow();
  std::vector<Change> changes;
  for (auto& [key, model] : models) {
    for (auto& [itemKey, item] : model->DctItems) {
      if (!TakesPart(item, action, now)) continue;
      if (endsAtFullItem && item.Point == MaxPoint) return;
      std::optional<int> toListeners = rule(item);
      if (!toListeners) continue;
      item.UpdateTime = now;
      // Items of one model are visited together, so comparing with the last entry is enough to get
      // one entry for each model. If several of its items change, listeners get the number from
      // the last one.
      if (changes.empty() || changes.back().modelKey != key) changes.push_back({key, model, 0});
      changes.back().toListeners = *toListeners;
    }
  }

  // Saving and telling wait until the walk is over, because a listener may add or remove models,
  // and erasing the current one would break the loops above.
  for (const Change& change : changes) {
    if (change.model->CanSaveAsModel) LocalPlayerData::UpdatePlayerData(change.modelKey, *change.model);
    auto listeners = callbacks.find(change.modelKey);
    if (listeners != callbacks.end()) listeners->second(action, change.toListeners);
  }
}

}  // namespace

bool QuestCenter::IsContainModel(const std::string& modelKey) {
  return models.contains(modelKey);
}
void QuestCenter::AddModel(const std::string& modelKey, std::shared_ptr<QuestModel> model) {
  if (!model) return;
  // A model already under this key is logged and then replaced.
  if (IsContainModel(modelKey)) engine::Log::Error("Model " + modelKey + " exist");
  models[modelKey] = std::move(model);
}
void QuestCenter::RemoveModel(const std::string& modelKey) {
  models.erase(modelKey);
}
void QuestCenter::ClearAll() {
  models.clear();
}

engine::ListenerToken QuestCenter::AddCallBack(const std::string& modelKey, engine::CallbackOwner owner,
                                               Listener cb) {
  return callbacks[modelKey].Add(owner, std::move(cb));
}
void QuestCenter::RemoveCallBack(const std::string& modelKey, engine::ListenerToken cb) {
  auto listeners = callbacks.find(modelKey);
  if (listeners != callbacks.end()) listeners->second.Remove(cb);
}

void QuestCenter::AddQuestPoint(const std::string& action, int point) {
  Report(action, [point](QuestItem& item) {
    // Added in 64 bits because overflow of a signed int is undefined, while narrowing the sum is
    // not.
    item.Point = static_cast<int>(static_cast<int64_t>(item.Point) + point);  // wraps around
    return std::optional(point);
  });
}

void QuestCenter::SetQuestPoint(const std::string& action, int point) {
  Report(action, [point](QuestItem& item) -> std::optional<int> {
    if (item.Point >= point) return std::nullopt;
    // exchange answers the old points, so raising an item from 3 to 10 reports 7.
    return point - std::exchange(item.Point, point);
  });
}

void QuestCenter::AddQuestBestRecord(const std::string& action, int point) {
  Report(action, [point](QuestItem& item) -> std::optional<int> {
    if (item.Point >= point) return std::nullopt;
    return item.Point = point;
  });
}

void QuestCenter::AddQuestStreakPoint(const std::string& action, int point) {
  // No comparison here: a lower number replaces a higher one, so a broken streak can fall back.
  Report(action, [point](QuestItem& item) { return std::optional(item.Point = point); });
}

void QuestCenter::AddQuestPointHasCheckPointInput(const std::string& action, int point) {
  auto add = [point](QuestItem& item) {
    int64_t sum = static_cast<int64_t>(item.Point) + point;
    // The sum fits if it survives the cast unchanged. 2147483640 + 10 doesn't and becomes the
    // largest int, while listeners still get the 10.
    item.Point = sum == static_cast<int>(sum) ? static_cast<int>(sum) : MaxPoint;
    return std::optional(point);
  };
  Report(action, add, true);
}

}  // namespace Orvo
