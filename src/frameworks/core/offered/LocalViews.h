#pragma once

#include <string>

#include "engine/base/Callback.h"
#include "engine/base/Log.h"
#include "engine/describe/Describe.h"
#include "frameworks/core/LocalPlayerData/LocalPlayerData.h"

// One currency or one counter of the player's, with events.

namespace Orvo {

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

// One counter, with an event. It keeps the value that it read when it was made.
class LocalStatistic {
public:
  engine::Event<int, int> OnValueChange;  // old and new value

  explicit LocalStatistic(std::string name);

  int Value() const { return _value; }
  void Update(int value);

private:
  std::string _name;
  int _value;
};

// For stamping saved data.
struct DataVersion : LocalBaseModel {
  std::string Time;
  std::string AppVersion;
  DESCRIBED(DataVersion)
};

}  // namespace Orvo
