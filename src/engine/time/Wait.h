#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <stdexcept>

#include "engine/base/Callback.h"

namespace engine {

// Thrown out of a wait whose task was cancelled, and out of waiting for a cancelled task.
struct TaskCancelled : std::runtime_error {
  TaskCancelled() : std::runtime_error("cancelled") {}
};

// Cancels waits: each that was given a token of this source ends, and its task notices in the next frame.
class CancellationSource {
public:
  using Token = std::shared_ptr<const bool>;
  Token GetToken() const { return _cancelled; }
  void Cancel() { *_cancelled = true; }
  bool IsCancelled() const { return *_cancelled; }

private:
  std::shared_ptr<bool> _cancelled = std::make_shared<bool>(false);
};

// What a routine or task can wait for: co_await Seconds(0.5f).
struct Wait {
  enum class For : uint8_t { Frame, FrameEnd, GameTime, RealTime, Condition, Other };

  For What = For::Frame;
  double Duration = 0;
  Callback<bool()> Condition;
  CancellationSource::Token Token;
};

inline Wait NextFrame(CancellationSource::Token token = {}) {
  return {Wait::For::Frame, 0, {}, std::move(token)};
}
// After drawing, before destruction.
inline Wait EndOfFrame() {
  return {Wait::For::FrameEnd, 0, {}, {}};
}
inline Wait Seconds(double seconds) {
  return {Wait::For::GameTime, seconds, {}, {}};
}
inline Wait RealSeconds(double seconds) {
  return {Wait::For::RealTime, seconds, {}, {}};
}
// Whole milliseconds of game time: seconds x 1000 without the fraction.
Wait Delay(float seconds, CancellationSource::Token token = {});
// Tests the condition once a frame, beginning with the next one. Cancelled once the condition's owner has
// been destroyed.
inline Wait Until(CallbackOwner owner, std::function<bool()> condition,
                  CancellationSource::Token token = {}) {
  if (owner.IsGone()) token = std::make_shared<const bool>(true);  // a callback forgets such a one
  return {Wait::For::Condition, 0, {owner, std::move(condition)}, std::move(token)};
}

}  // namespace engine
