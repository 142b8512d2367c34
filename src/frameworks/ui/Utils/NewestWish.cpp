/*
 * Gives each wait the token of the current source. Begin cancels that source and puts a new one in
 * its place, so older waits give false.
 */
#include "frameworks/ui/Utils/NewestWish.h"

namespace Orvo::UI {

using namespace engine;

void NewestWish::Begin() {
  _source.Cancel();
  _source = {};
}

namespace {
Task<bool> WaitWith(CancellationSource::Token token, float seconds) {
  try {
    if (seconds > 0) co_await Delay(seconds, token);
  } catch (const TaskCancelled&) {
  }
  co_return !*token;
}
}  // namespace

Task<bool> NewestWish::Wait(float seconds) const {
  return WaitWith(_source.GetToken(), seconds);
}

}  // namespace Orvo::UI
