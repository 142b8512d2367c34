/*
 * Holds the player's amounts by currency name in the model of PlayerBase. Starting amounts only
 * fill gaps, updates overwrite, and a list of updates is saved once at its end rather than per
 * entry.
 */
#include "frameworks/core/LocalPlayerData/Implements/PlayerCurrencies.h"

namespace Orvo {

void PlayerCurrencies::Load(const std::vector<CurrencyUpdateData>& lstInitCurrencies) {
  Load();
  AddMissing(lstInitCurrencies);
}

void PlayerCurrencies::InitCurrency(const std::vector<CurrencyUpdateData>& lstInitCurrencies) {
  AddMissing(lstInitCurrencies);
  // Writes even if nothing was missing, but only once the model has been loaded.
  Save();
}

void PlayerCurrencies::AddMissing(const std::vector<CurrencyUpdateData>& lstInitCurrencies) {
  for (const CurrencyUpdateData& data : lstInitCurrencies) _model.Currencies.emplace(data.Name, data.Value);
}

double PlayerCurrencies::GetCurrency(const std::string& name) const {
  auto found = _model.Currencies.find(name);
  return found == _model.Currencies.end() ? 0 : found->second;
}

std::map<std::string, double> PlayerCurrencies::GetCurrencies(
    const std::vector<std::string>& lstNames) const {
  std::map<std::string, double> amounts;
  // Each name asked for gets an entry, 0 if unknown; a repeated name gets just one.
  for (const std::string& name : lstNames) amounts[name] = GetCurrency(name);
  return amounts;
}

void PlayerCurrencies::UpdateCurrency(const CurrencyUpdateData& data) {
  _model.Currencies[data.Name] = data.Value;
  Save();
}

void PlayerCurrencies::UpdateCurrency(const std::vector<CurrencyUpdateData>& lst) {
  if (lst.empty()) return;
  for (const CurrencyUpdateData& data : lst) _model.Currencies[data.Name] = data.Value;
  Save();
}

}  // namespace Orvo
