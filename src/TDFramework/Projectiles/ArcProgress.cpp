/*
 * Advances an arc's progress, splitting a step at the peak so that lingering doesn't depend on the
 * frame rate.
 */
#include "TDFramework/Projectiles/ArcProgress.h"

#include <algorithm>

namespace TD {

void ArcProgress::Start(const FlyConfigure& flyConfigure, float perSecond) {
  _progress = 0;
  _speed = perSecond;
  _slowScale = engine::Clamp01(flyConfigure.ArcSlowPercentSpeed);
  _slowTimeLeft = std::max(flyConfigure.ArcSlowDuration, 0.0f);
}

void ArcProgress::Advance(float dt) {
  if (_progress < 0.5f) {
    float timeToPeak = (0.5f - _progress) / std::max(_speed, 1e-5f);
    if (dt < timeToPeak) {
      _progress += _speed * dt;
      return;
    }
    _progress = 0.5f;
    dt -= timeToPeak;
  }
  float slow = std::min(dt, _slowTimeLeft);
  _slowTimeLeft -= slow;
  // At speed 1, scale 0.2 and 0.5 seconds of lingering, a step of 0.7 from 0.4 ends at 0.7.
  _progress = std::min(_progress + slow * _speed * _slowScale + (dt - slow) * _speed, 1.0f);
}

}  // namespace TD
