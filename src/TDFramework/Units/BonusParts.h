#pragma once

#include <algorithm>
#include <vector>

#include "TDFramework/Units/UnitStat.h"

namespace TD {

// The bonuses that a unit or weapon gets from different sources. Each source has a part of its own, and the
// sum is computed anew whenever one changes, so nobody has to subtract what was added.
//
// One source may have several parts, told apart by a number.
template <class Bonus>
class BonusParts {
public:
  const Bonus& Sum() const { return _sum; }
  // The bonus as the source gave it, or none.
  const Bonus* Find(TextId source, uint32_t number = 0) const {
    auto part =
        std::find_if(_parts.begin(), _parts.end(), [&](const Part& p) { return p.Is(source, number); });
    return part == _parts.end() ? nullptr : &part->Given;
  }

  // Replaces the source's previous part.
  void Set(TextId source, const Bonus& bonus, uint32_t number = 0) {
    auto part =
        std::find_if(_parts.begin(), _parts.end(), [&](const Part& p) { return p.Is(source, number); });
    if (part == _parts.end()) {
      _parts.push_back({source, number, bonus});
    } else {
      part->Given = bonus;
    }
    AddUp();
  }
  void Remove(TextId source, uint32_t number = 0) {
    if (std::erase_if(_parts, [&](const Part& part) { return part.Is(source, number); }) > 0) AddUp();
  }
  void Clear() {
    _parts.clear();
    _sum = {};
  }

protected:
  struct Part {
    TextId Source;
    uint32_t Number = 0;
    Bonus Given;
    double UsedShield = 0;

    bool Is(TextId source, uint32_t number) const { return Source == source && Number == number; }
  };
  std::vector<Part> _parts;  // the oldest first

private:
  void AddUp() {
    _sum = {};
    for (const Part& part : _parts) _sum.Merge(part.Given);
  }
  Bonus _sum;
};

// Keeps how much of each shield hits have used. That stays used when the source replaces its part, and is
// forgotten when the part is removed.
class UnitBonusParts : public BonusParts<UnitStatBonus> {
public:
  double Shield() const;            // what is left of all of them
  double UseShield(double amount);  // how much they absorb, the oldest first
};

}  // namespace TD
