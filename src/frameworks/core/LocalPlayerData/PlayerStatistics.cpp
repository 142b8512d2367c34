/*
 * Reads and writes named counters in the player's saved model, and wraps a single counter in an
 * object that announces its changes. The store's update methods change the model first and then
 * save it. The single counter works on a copy taken from the store when it is made, so later
 * changes made directly in the store don't reach it.
 */
#include "frameworks/core/LocalPlayerData/PlayerStatistics.h"

#include "frameworks/core/Utils/DateUtils.h"

namespace Orvo {

int PlayerStatistics::GetStatistic(const std::string& name) const {
  auto found = _model.Statistics.find(name);
  return found == _model.Statistics.end() ? 0 : found->second;
}

std::map<std::string, int> PlayerStatistics::GetStatistics(const std::vector<std::string>& lstNames) const {
  std::map<std::string, int> values;
  for (const std::string& name : lstNames) values[name] = GetStatistic(name);
  return values;
}

void PlayerStatistics::UpdateStatistic(const StatisticUpdateData& data) {
  _model.Statistics[data.Name] = data.Value;
  Save();
}

void PlayerStatistics::UpdateStatistic(const std::vector<StatisticUpdateData>& lst, bool hasTime) {
  if (lst.empty()) return;
  for (const StatisticUpdateData& data : lst) {
    _model.Statistics[data.Name] = data.Value;
    // Saved as 32 bits.
    if (hasTime) _model.Statistics[data.Name + "Time"] = static_cast<int>(DateUtils::UtcSecondNow());
  }
  // One save for the whole list, after all of it is in the model.
  Save();
}

LocalStatistic::LocalStatistic(std::string name)
    : _name(std::move(name)), _value(LocalPlayerData::Statistics->GetStatistic(_name)) {}

void LocalStatistic::Update(int value) {
  // Listeners run before the store is written: they see the new amount in Value(), but still the
  // old one in the store.
  int old = std::exchange(_value, value);
  OnValueChange(old, value);
  LocalPlayerData::Statistics->UpdateStatistic({_name, value});
}

}  // namespace Orvo
