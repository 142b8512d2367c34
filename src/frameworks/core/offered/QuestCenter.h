#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "frameworks/core/LocalPlayerData/LocalPlayerData.h"

namespace Orvo {

// Counts one kind of action while it runs. Times are seconds since 1970; 0: no limit.
struct QuestItem {
  std::string Id;
  std::string Action;
  int Point = 0;
  int MaxStreakPoint = 0;
  int64_t StartTime = 0;
  int64_t EndTime = 0;
  int64_t UpdateTime = 0;
  std::vector<int> LstClaimedMilestones;
  DESCRIBED(QuestItem)
};

struct QuestModel : LocalBaseModel {
  bool CanSaveAsModel = true;
  std::map<std::string, QuestItem> DctItems;
  DESCRIBED(QuestModel)
};

// Turns what happens in the game into quest points: "EnemyKilled, 1" advances every running quest item of
// that action, saves the models that changed and tells their listeners.
class QuestCenter {
public:
  static bool IsContainModel(const std::string& modelKey);
  static void AddModel(const std::string& modelKey, std::shared_ptr<QuestModel> model);
  static void RemoveModel(const std::string& modelKey);  // its listeners stay
  static void ClearAll();

  // Told the action and by how many points it advanced.
  using Listener = std::function<void(const std::string& action, int pointChange)>;
  static engine::ListenerToken AddCallBack(const std::string& modelKey, engine::CallbackOwner owner,
                                           Listener cb);
  static void RemoveCallBack(const std::string& modelKey, engine::ListenerToken cb);

  static void AddQuestPoint(const std::string& action, int point);
  // Only upwards. Listeners get the difference.
  static void SetQuestPoint(const std::string& action, int point);
  // Only upwards. Listeners get the record.
  static void AddQuestBestRecord(const std::string& action, int point);
  static void AddQuestStreakPoint(const std::string& action, int point);
  // Adds points, up to the largest int. After the first item that reaches it, no other one is advanced or
  // saved.
  static void AddQuestPointHasCheckPointInput(const std::string& action, int point);
};

}  // namespace Orvo
