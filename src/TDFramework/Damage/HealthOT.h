#pragma once

#include "TDFramework/Units/UnitStat.h"

namespace TD {

class Unit;

// A unit's regeneration, from its own stats.
class HealthOT {
public:
  HealthOT(Unit* by, const HealthOTData& data) : By(by), _data(data) {}

  Unit* By;
  void UpdateDt(float dt);
  double GetAmount(const UnitStatBonus* bonus) const;  // of one tick

private:
  const HealthOTData& _data;
  float _timeInterval = 0;
};

}  // namespace TD
