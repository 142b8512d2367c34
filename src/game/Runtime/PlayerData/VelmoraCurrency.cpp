/*
 * Keeps one balance in the shared currency store. It is read as a whole number, and both adding
 * and subtracting end in Set, which writes it and then tells the listeners.
 */
#include "game/Runtime/PlayerData/VelmoraCurrency.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/base/Math.h"
#include "frameworks/core/LocalPlayerData/Implements/PlayerCurrencies.h"

namespace Quillora {

using Orvo::LocalPlayerData;

bool VelmoraCurrency::Exists() const {
  return LocalPlayerData::Currencies && LocalPlayerData::Currencies->HasCurrency(_currencyName);
}

int64_t VelmoraCurrency::Value() const {
  if (!LocalPlayerData::Currencies) return 0;
  // Rounds down and lifts a negative balance to 0: 7.9 reads as 7, and -2 as 0.
  return engine::ToInt64(std::max(0.0, std::floor(LocalPlayerData::Currencies->GetCurrency(_currencyName))));
}

void VelmoraCurrency::Set(int64_t value) {
  if (!LocalPlayerData::Currencies) return;
  int64_t old = Value();
  value = std::max<int64_t>(0, value);
  LocalPlayerData::Currencies->UpdateCurrency({_currencyName, static_cast<double>(value)});
  OnChangeValue(old, value);
}

void VelmoraCurrency::Add(int64_t value, std::string_view reason) {
  if (value <= 0) return;
  int64_t balance = Value();
  // Adds no more than there is room for, so that the sum stops at the largest int64_t and can't
  // overflow.
  Set(balance + std::min(value, std::numeric_limits<int64_t>::max() - balance));
}

bool VelmoraCurrency::Subtract(int64_t value, std::string_view reason) {
  if (value <= 0) return false;
  OnBeforeSubtract();
  if (!IsEnough(value)) return false;
  Set(Value() - value);
  return true;
}

}  // namespace Quillora
