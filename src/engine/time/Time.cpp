/*
 * Moves the frame clocks on, in Advance, and turns the system's clock or a given one into UTC
 * seconds and ticks.
 */
#include "engine/time/Time.h"

#include <algorithm>
#include <chrono>

#include "engine/base/Math.h"
#include "engine/base/ProcessState.h"

namespace engine {

namespace {
// After a suspension the game goes on where it was, and doesn't leap.
constexpr double LongestStep = 1.0 / 3;
constexpr double LongestLook = 0.1;
constexpr int64_t TicksPerSecond = 10'000'000;
constexpr int64_t TicksBefore1970 = 621'355'968'000'000'000;
std::function<double()> utcSource;

ProcessState resetScale([] { Time::SetScale(1); });
}  // namespace

void Time::SetScale(float scale) {
  _scale = std::max(scale, 0.0f);
}

void Time::Advance(double seconds) {
  // A frame of 2 s at scale 1 adds 1/3 s to game time and 0.1 s to the seen time, but the full 2 s
  // to real time.
  double step = std::clamp(seconds, 0.0, LongestStep);
  _realDelta = static_cast<float>(step);
  _delta = static_cast<float>(step * _scale);
  _realNow += std::max(seconds, 0.0);
  _seenNow += std::min(step, LongestLook);
  _now += step * _scale;
  ++_frame;
}

double Time::UtcSeconds() {
  if (utcSource) return utcSource();
  return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
}

int64_t Time::UtcTicks() {
  double seconds = UtcSeconds();
  // Whole seconds are multiplied as integers, since today's ticks are more than a double holds
  // exactly.
  auto whole = static_cast<int64_t>(seconds);
  return TicksBefore1970 + whole * TicksPerSecond +
         ToInt64((seconds - static_cast<double>(whole)) * TicksPerSecond);
}

void Time::SetUtcSource(std::function<double()> source) {
  utcSource = std::move(source);
}

}  // namespace engine
