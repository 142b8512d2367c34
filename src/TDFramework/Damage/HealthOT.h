#pragma once

namespace TD {

class Unit;

// A unit's regeneration: heals it by its own stats, tick by tick.
class HealthOT {
public:
  explicit HealthOT(Unit* by) : By(by) {}

  Unit* const By;
  void UpdateDt(float dt);

private:
  float _timeInterval = 0;
};

}  // namespace TD
