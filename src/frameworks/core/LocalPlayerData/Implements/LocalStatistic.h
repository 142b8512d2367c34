#pragma once

#include <string>

#include "engine/base/Event.h"

namespace Orvo {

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

}  // namespace Orvo
