#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "frameworks/core/LocalPlayerData/LocalPlayerData.h"

// How much the player has of each currency.

namespace Orvo {

// How much the player has of each currency. Every change is saved at once.
class PlayerCurrencies : public PlayerBase<CurrenciesModel> {
public:
  PlayerCurrencies() : PlayerBase("Currency") {}

  using PlayerBase::Load;
  // Also adds what is in the list and not yet in the saved data, without saving it.
  void Load(const std::vector<CurrencyUpdateData>& lstInitCurrencies);
  // The same addition to loaded data, saved in any case.
  void InitCurrency(const std::vector<CurrencyUpdateData>& lstInitCurrencies);
  void AddMissing(const std::vector<CurrencyUpdateData>& lstInitCurrencies);

  bool HasCurrency(const std::string& name) const { return _model.Currencies.contains(name); }
  // 0 for what the player never had.
  double GetCurrency(const std::string& name) const;
  std::map<std::string, double> GetCurrencies(const std::vector<std::string>& lstNames) const;
  void UpdateCurrency(const CurrencyUpdateData& data);
  void UpdateCurrency(const std::vector<CurrencyUpdateData>& lst);
};

// One currency, with events. It keeps the amount that it read when it was made, so use one for each currency.
class LocalCurrency {
public:
  engine::Event<double, double> OnValueChange;  // old and new amount

  // For analytics, of all currencies: name, amount, new amount, reason. Only changes with a reason count.
  using Log = engine::Event<const std::string&, int, int, const std::string&>;
  static Log LogEarn, LogSpend;

  explicit LocalCurrency(std::string name);

  double Value() const { return _value; }
  bool IsEnough(double value) const;  // false for 0 and less
  void Add(double value, const std::string& reason);
  // False, and nothing changed, if there is not that much.
  bool Subtract(double value, const std::string& reason);
  void Set(double value);

private:
  std::string _name;
  double _value;
};

}  // namespace Orvo
