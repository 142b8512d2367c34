/*
 * Reads and changes one currency in the shared LocalPlayerData::Currencies and keeps no amount of
 * its own. Add and Subtract go through Set, which updates the store before it raises OnChangeValue
 * with the earlier amount and the new one.
 */
#include "hexgame/PlayerData/TholmCurrency.h"

#include "frameworks/core/LocalPlayerData/Implements/PlayerCurrencies.h"

namespace Tarnholm {

using Orvo::LocalPlayerData;

double TholmCurrency::Value() const {
  return LocalPlayerData::Currencies ? LocalPlayerData::Currencies->GetCurrency(_currencyName) : 0;
}

void TholmCurrency::Add(double value, std::string_view reason) {
  if (value > 0) Set(Value() + value);
}

bool TholmCurrency::Subtract(double value, std::string_view reason) {
  // Written as a negation so that NaN is refused too.
  if (!(value > 0) || !IsEnough(value)) return false;
  Set(Value() - value);
  return true;
}

void TholmCurrency::Set(double value) {
  if (!LocalPlayerData::Currencies) return;
  double old = Value();
  LocalPlayerData::Currencies->UpdateCurrency({_currencyName, value});
  OnChangeValue(old, value);
}

}  // namespace Tarnholm
