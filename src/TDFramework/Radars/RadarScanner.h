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
  // How far away the range counts a point that lies there.
  virtual float RangeTo(engine::Vector2 delta) const { return delta.Length(); }

private:
  engine::Routine ScanLoop();
  void ScanUnits(const std::vector<Unit*>& units);

  float _timeScan = 0.5f;  // seconds; 0: only when asked, from scratch
};

// Counts only the horizontal distance: it sees a vertical band.
class RadarXScanner : public RadarScanner {
  COMPONENT(RadarXScanner)
protected:
  float RangeTo(engine::Vector2 delta) const override { return std::abs(delta.x); }
};

}  // namespace TD
