/*
 * Keeps one balance per currency in a map; Add and TrySpend both change it through Set, which
 * clamps it and tells the listeners.
 */
#include "game/Runtime/Systems/CurrencyWallet.h"

#include <algorithm>
#include <limits>

namespace Quillora {

int64_t CurrencyWallet::Get(CurrencyType currency) const {
  auto found = _values.find(currency);
  return found == _values.end() ? 0 : found->second;
}

void CurrencyWallet::Set(CurrencyType currency, int64_t value) {
  value = std::max<int64_t>(0, value);
  _values[currency] = value;
  OnChanged(currency, value);
}

void CurrencyWallet::Add(CurrencyType currency, int64_t value) {
  if (value <= 0) return;
  int64_t balance = Get(currency);
  // Adds only what still fits below the largest int64: with a balance 5 under it, adding 9 gives
  // 5.
  Set(currency, balance + std::min(value, std::numeric_limits<int64_t>::max() - balance));
}

bool CurrencyWallet::TrySpend(CurrencyType currency, int64_t value) {
  if (value <= 0) return true;
  if (Get(currency) < value) return false;
  Set(currency, Get(currency) - value);
  return true;
}

}  // namespace Quillora
