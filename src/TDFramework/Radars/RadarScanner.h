#pragma once

#include "TDFramework/Radars/Radar.h"
#include "engine/time/Routine.h"

namespace TD {

// Looks through the units of its lists every now and then, and whenever it is asked to.
class RadarScanner : public Radar {
  COMPONENT(RadarScanner)
public:
  float TimeScan() const { return _timeScan; }
  void Scan() override;

protected:
  void OnEnable() override;
  // `way`: from here to where the unit is aimed at.
  virtual bool IsInRange(engine::Vector2 way) const {
    return _range >= 0 && way.LengthSquared() <= _range * _range;
  }

private:
  engine::Routine ScanLoop();

  float _timeScan = 0.5f;  // seconds; 0: only when asked, and from scratch
};

// Counts only the horizontal distance: it sees a vertical band.
class RadarXScanner : public RadarScanner {
  COMPONENT(RadarXScanner)
protected:
  bool IsInRange(engine::Vector2 way) const override { return std::abs(way.x) <= _range; }
};

}  // namespace TD
