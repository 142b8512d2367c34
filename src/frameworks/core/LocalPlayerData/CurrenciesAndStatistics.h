#pragma once

#include <map>
#include <string>
#include <vector>

#include "frameworks/core/LocalPlayerData/LocalPlayerData.h"

// The player's currencies and counters, both by name.

namespace Orvo {

// How much the player has of each currency. Every change is saved at once.
class PlayerCurrencies : public PlayerBase<CurrenciesModel> {
public:
  PlayerCurrencies() : PlayerBase("Currency") {}

  using PlayerBase::Load;
  // Also adds what is in the list and not yet in the saved data, without saving it.
  void Load(const std::vector<CurrencyUpdateData>& lstInitCurrencies);
  // Does the same to data that is loaded already, and saves it in any case.
  void InitCurrency(const std::vector<CurrencyUpdateData>& lstInitCurrencies);
  void AddMissing(const std::vector<CurrencyUpdateData>& lstInitCurrencies);

  bool HasCurrency(const std::string& name) const { return _model.Currencies.contains(name); }
  // 0 for what the player never had.
  double GetCurrency(const std::string& name) const;
  std::map<std::string, double> GetCurrencies(const std::vector<std::string>& lstNames) const;
  void UpdateCurrency(const CurrencyUpdateData& data);
  void UpdateCurrency(const std::vector<CurrencyUpdateData>& lst);
};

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
