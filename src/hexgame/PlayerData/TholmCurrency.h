#pragma once

#include <string>

#include "engine/base/Event.h"

namespace Tarnholm {

// What the player has of one currency. Every change is saved at once.
class TholmCurrency {
public:
  engine::Event<double, double> OnChangeValue;  // old and new amount

  explicit TholmCurrency(std::string currencyName) : _currencyName(std::move(currencyName)) {}

  double Value() const;
  bool IsEnough(double value) const { return value <= Value(); }
  void Add(double value, std::string_view reason);
  // False, and nothing changed, if there is not that much, or nothing to take.
  bool Subtract(double value, std::string_view reason);

private:
  void Set(double value);

  std::string _currencyName;
};

}  // namespace Tarnholm
