#pragma once

#include <future>
#include <utility>

namespace engine {

// Runs work on another thread. A browser's page has only one, so there it runs at once.
template <typename Work>
std::future<void> InBackground(Work work) {
#ifdef __EMSCRIPTEN__
  std::promise<void> done;
  work();
  done.set_value();
  return done.get_future();
#else
  return std::async(std::launch::async, std::move(work));
#endif
}

}  // namespace engine
