#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "frameworks/core/LocalPlayerData/LocalPlayerData.h"

// What the player's deeds are counted by.

namespace Orvo {

// Named counters. Every change is saved at once.
class PlayerStatistics : public PlayerBase<StatisticsModel> {
public:
  PlayerStatistics() : PlayerBase("Statistic") {}

  int GetStatistic(const std::string& name) const;  // 0 for what was never counted
  std::map<std::string, int> GetStatistics(const std::vector<std::string>& lstNames) const;
  void UpdateStatistic(const StatisticUpdateData& data);
  // With `hasTime` the second of the change is kept under the name + "Time".
  void UpdateStatistic(const std::vector<StatisticUpdateData>& lst, bool hasTime = false);
};

// One counter, with an event. It keeps the value that it read when it was made.
class LocalStatistic {
public:
  engine::Event<int, int> OnValueChange;  // old and new value

  explicit LocalStatistic(std::string name);

  int Value() const { return _value; }
  void Update(int value);

private:
  std::string _name;
  int _value;
};

}  // namespace Orvo
