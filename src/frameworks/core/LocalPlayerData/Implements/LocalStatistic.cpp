/*
 * Mirrors one stored counter; LocalPlayerData::Statistics must exist before one is made.
 */
#include "frameworks/core/LocalPlayerData/Implements/LocalStatistic.h"

#include "frameworks/core/LocalPlayerData/Implements/PlayerStatistics.h"

namespace Orvo {

LocalStatistic::LocalStatistic(std::string name)
    : _name(std::move(name)), _value(LocalPlayerData::Statistics->GetStatistic(_name)) {}

void LocalStatistic::Update(int value) {
  // Set before the event, so handlers already read the new Value(); the store gets it after them.
  int old = std::exchange(_value, value);
  OnValueChange(old, value);
  LocalPlayerData::Statistics->UpdateStatistic({_name, value});
}

}  // namespace Orvo
