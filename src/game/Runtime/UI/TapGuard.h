#pragma once

#include "engine/time/Time.h"

namespace Quillora::UI {

// For buttons that come where others were: a tap that was already under way isn't meant for them.
class TapGuard {
public:
  void ButtonsHaveChanged() { _changedAt = engine::Time::RealNow(); }
  bool IsMeant() const { return engine::Time::RealNow() >= _changedAt + SecondsToNotice; }

private:
  static constexpr double SecondsToNotice = 0.4;

  double _changedAt = 0;
};

}  // namespace Quillora::UI
