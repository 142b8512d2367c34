#pragma once

#include "engine/time/Time.h"

namespace Quillora::UI {

// For buttons that take each other's place: the second tap of a hasty double tap isn't meant for the next
// one.
class TapGuard {
public:
  static constexpr double SecondsOfDoubleTap = 0.35, SecondsBeforePaying = 1;

  void ButtonsHaveChanged() { _changedAt = engine::Time::RealNow(); }
  bool IsMeant(double secondsToThink) const { return engine::Time::RealNow() >= _changedAt + secondsToThink; }

private:
  double _changedAt = 0;
};

}  // namespace Quillora::UI
