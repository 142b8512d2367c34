#pragma once

#include <vector>

#include "TDFramework/Units/UnitStat.h"

namespace TD {

// What different sources add to a unit. Each keeps a part of its own, and the sum is made anew whenever one
// changes, so nobody has to take anything back to the same amount.
class UnitBonusParts {
public:
  const UnitStatBonus& Sum() const { return _sum; }
  const UnitStatBonus* Find(TextId source) const;
  void Set(TextId source, const UnitStatBonus& bonus);  // in place of its last one
  void Remove(TextId source);
  void Clear();
  double UseShield(double amount);  // how much the shields absorb, the oldest first

private:
  struct Part {
    TextId Source;
    UnitStatBonus Bonus;
  };
  void AddUp();

  std::vector<Part> _parts;
  UnitStatBonus _sum;
};

}  // namespace TD
