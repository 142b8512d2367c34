#pragma once

#include <map>
#include <string>
#include <vector>

#include "frameworks/core/LocalPlayerData/PlayerBase.h"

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

}  // namespace Orvo
