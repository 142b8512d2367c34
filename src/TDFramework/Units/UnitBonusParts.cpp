/*
 * Keeps one bonus per source, in the order in which the sources were first set, and adds up _sum
 * again after a change. UseShield lowers the shields in the parts themselves, so what Find returns
 * shows what is left, and a new Set fills the shield up again.
 */
#include "TDFramework/Units/UnitBonusParts.h"

#include <algorithm>

namespace TD {

const UnitStatBonus* UnitBonusParts::Find(TextId source) const {
  auto part = std::find_if(_parts.begin(), _parts.end(), [&](const Part& p) { return p.Source == source; });
  // Points into _parts: don't keep it across a Set or Remove, which may move the entries.
  return part == _parts.end() ? nullptr : &part->Bonus;
}

void UnitBonusParts::Set(TextId source, const UnitStatBonus& bonus) {
  auto part = std::find_if(_parts.begin(), _parts.end(), [&](const Part& p) { return p.Source == source; });
  if (part == _parts.end()) {
    _parts.push_back({source, bonus});
  } else {
    part->Bonus = bonus;
  }
  AddUp();
}

void UnitBonusParts::Remove(TextId source) {
  if (std::erase_if(_parts, [&](const Part& part) { return part.Source == source; }) > 0) AddUp();
}

void UnitBonusParts::Clear() {
  _parts.clear();
  _sum = {};
}

// amount must not be negative, as it is the upper bound of std::clamp. With shields of 30 and 50,
// an amount of 40 takes 30 and then 10.
double UnitBonusParts::UseShield(double amount) {
  if (_sum.HPShield <= 0) return 0;
  double rest = amount;
  for (Part& part : _parts) {
    double used = std::clamp(part.Bonus.HPShield, 0.0, rest);
    part.Bonus.HPShield -= used;
    rest -= used;
  }
  AddUp();
  return amount - rest;
}

void UnitBonusParts::AddUp() {
  _sum = {};
  for (const Part& part : _parts) _sum.Merge(part.Bonus);
}

}  // namespace TD
