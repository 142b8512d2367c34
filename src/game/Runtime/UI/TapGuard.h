#pragma once

#include "engine/time/Time.h"

namespace Quillora::UI {

// For buttons that come where others were: a tap that was already under way isn't meant for them.
class TapGuard {
public:
  void ButtonsHaveChanged(double secondsToNotice = 0.4) {
    _noticedAt = engine::Time::RealNow() + secondsToNotice;
  }
  bool IsMeant() const { return engine::Time::RealNow() >= _noticedAt; }

private:
  double _noticedAt = 0;
};

}  // namespace Quillora::UI
