#pragma once

#include "engine/time/Task.h"

namespace Orvo::UI {

// For what is shown and hidden by tasks of which only the newest counts:
//
//   Task<> Cover::Show() {
//     _newest.Begin();
//     if (!co_await _newest.Wait(delay)) co_return;  // somebody wished for something else meanwhile
//     ...
class NewestWish {
public:
  // Ends all earlier waits.
  void Begin();
  void Cancel() { _source.Cancel(); }
  // In seconds of game time. False, in the next frame, once there is a newer wish.
  engine::Task<bool> Wait(float seconds) const;

private:
  engine::CancellationSource _source;
};

}  // namespace Orvo::UI
