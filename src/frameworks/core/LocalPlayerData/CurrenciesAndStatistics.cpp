/*
 * Keeps currencies and counters as maps from name to value, inside the models that PlayerBase
 * loads and saves. Reads never add an entry, while updates set the new total, not a difference,
 * and then save the whole model. Loading has to come first: Save only logs an error until then.
 */
#include "frameworks/core/LocalPlayerData/CurrenciesAndStatistics.h"

#include "frameworks/core/Utils/DateUtils.h"

namespace Orvo {

void PlayerCurrencies::Load(const std::vector<CurrencyUpdateData>& lstInitCurrencies) {
  // Loading replaces the whole model, so starting amounts added before it would be lost.
  Load();
  AddMissing(lstInitCurrencies);
}

void PlayerCurrencies::InitCurrency(const std::vector<CurrencyUpdateData>& lstInitCurrencies) {
  AddMissing(lstInitCurrencies);
  Save();
}

void PlayerCurrencies::AddMissing(const std::vector<CurrencyUpdateData>& lstInitCurrencies) {
  // emplace leaves an existing entry alone: with Gold 50 saved, a list of Gold 100 and Gem 5 gives
  // Gold 50 and Gem 5.
  for (const CurrencyUpdateData& data : lstInitCurrencies) _model.Currencies.emplace(data.Name, data.Value);
}

double PlayerCurrencies::GetCurrency(const std::string& name) const {
  auto found = _model.Currencies.find(name);
  return found == _model.Currencies.end() ? 0 : found->second;
}

std::map<std::string, double> PlayerCurrencies::GetCurrencies(
    const std::vector<std::string>& lstNames) const {
  std::map<std::string, double> amounts;
  for (const std::string& name : lstNames) amounts[name] = GetCurrency(name);
  return amounts;
}

void PlayerCurrencies::UpdateCurrency(const CurrencyUpdateData& data) {
  _model.Currencies[data.Name] = data.Value;
  Save();
}

void PlayerCurrencies::UpdateCurrency(const std::vector<CurrencyUpdateData>& lst) {
  // Without this an empty list would still raise the version and write the model.
  if (lst.empty()) return;
  for (const CurrencyUpdateData& data : lst) _model.Currencies[data.Name] = data.Value;
  Save();
}

int PlayerStatistics::GetStatistic(const std::string& name) const {
  auto found = _model.Statistics.find(name);
  return found == _model.Statistics.end() ? 0 : found->second;
}

std::map<std::string, int> PlayerStatistics::GetStatistics(const std::vector<std::string>& lstNames) const {
  std::map<std::string, int> values;
  // A name without a counter is in the result too, with 0.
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
  Save();
}

}  // namespace Orvo
