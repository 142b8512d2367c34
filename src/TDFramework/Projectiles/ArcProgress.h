#pragma once

#include "TDFramework/Projectiles/FlyConfigure.h"

namespace TD {

// How far along its arc something is, 0 to 1. It may linger at the peak.
class ArcProgress {
public:
  void Start(const FlyConfigure& flyConfigure, float perSecond);
  void Advance(float dt);

  float Value() const { return _progress; }
  bool IsComplete() const { return _progress >= 1; }
  void Complete() { _progress = 1; }

private:
  float _progress = 0;
  float _speed = 0;  // a second
  float _slowScale = 0;
  float _slowTimeLeft = 0;
};

}  // namespace TD
