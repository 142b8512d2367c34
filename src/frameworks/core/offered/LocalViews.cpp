/*
 * Holds one currency or one statistic in memory and writes each new value through to
 * LocalPlayerData, from which the constructors read the starting value. Add and Subtract check the
 * amount and leave the change to Set, which tells listeners before it updates the store. The earn
 * and spend events come last and so carry the new balance.
 */
#include "frameworks/core/offered/LocalViews.h"

#include <utility>

#include "engine/base/Math.h"
#include "engine/base/ProcessState.h"
#include "frameworks/core/LocalPlayerData/CurrenciesAndStatistics.h"

namespace Orvo {

DESCRIBE(DataVersion) {
  BASE(LocalBaseModel);
  FIELDS(Time, AppVersion);
}

LocalCurrency::Log LocalCurrency::LogEarn, LocalCurrency::LogSpend;

static const engine::ProcessState forgetLocalCurrency([] {
  LocalCurrency::LogEarn.RemoveAll();
  LocalCurrency::LogSpend.RemoveAll();
});

// _name is declared before _value, so it is already filled when the lookup uses it.
LocalCurrency::LocalCurrency(std::string name)
    : _name(std::move(name)), _value(LocalPlayerData::Currencies->GetCurrency(_name)) {}

bool LocalCurrency::IsEnough(double value) const {
  return value > 0 && value <= _value;
}

void LocalCurrency::Add(double value, const std::string& reason) {
  // Written as a negation so that NaN is refused along with zero and negative amounts.
  if (!(value > 0)) return;
  Set(_value + value);
  if (!reason.empty()) LogEarn(_name, engine::ToInt32(value), engine::ToInt32(_value), reason);
}

bool LocalCurrency::Subtract(double value, const std::string& reason) {
  if (!IsEnough(value)) return false;
  Set(_value - value);
  if (!reason.empty()) LogSpend(_name, engine::ToInt32(value), engine::ToInt32(_value), reason);
  return true;
}

void LocalCurrency::Set(double value) {
  double old = std::exchange(_value, value);
  OnValueChange(old, value);
  // Passes _value, not the parameter: if a listener has called Set in the meantime, the newer
  // amount is stored.
  LocalPlayerData::Currencies->UpdateCurrency({_name, _value});
}

LocalStatistic::LocalStatistic(std::string name)
    : _name(std::move(name)), _value(LocalPlayerData::Statistics->GetStatistic(_name)) {}

void LocalStatistic::Update(int value) {
  int old = std::exchange(_value, value);
  OnValueChange(old, value);
  LocalPlayerData::Statistics->UpdateStatistic({_name, value});
}

}  // namespace Orvo
