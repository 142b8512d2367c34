#pragma once

#include <cstdint>
#include <mutex>
#include <vector>

#include "engine/base/Math.h"

union SDL_Event;

namespace engine {

class Application;

// Turns what the system tells the window into the player's input and into pauses of the application.
class WindowEvents {
public:
  explicit WindowEvents(Application& application);
  ~WindowEvents();

  // Handles all that has come since the last call.
  void Pump();

private:
  void Handle(const SDL_Event& event);
  void HandleFinger(const SDL_Event& event);
  void HandleSystem(uint32_t type);
  Vector2 FromWindow(int x, int y) const;  // to pixels from the lower left
  // A phone stops the program right after telling it so: that can't wait for the next frame.
  static int HandleAtOnce(void* self, SDL_Event* event);

  Application& _application;
  std::vector<int64_t> _fingers;  // the system's numbers, by ours

  const unsigned long _thread;  // the game's
  std::mutex _lock;
  std::vector<uint32_t> _toldElsewhere;  // on other threads, since the last Pump
};

}  // namespace engine
