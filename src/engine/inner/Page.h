#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Math.h"

namespace engine {

// The browser's page around the game: what it does in place of a phone's system is told in
// tools/web/page/device.js. Elsewhere there is none, and only IsHere may be asked.
struct Page {
#ifdef __EMSCRIPTEN__
  static constexpr bool IsHere = true;
#else
  static constexpr bool IsHere = false;
#endif

  static bool IsOnPhone();
  static float Dpi();
  static Rect SafeArea(Vector2 screen);  // in pixels of such a screen, from the lower left
  static void Vibrate(float seconds);
  static void Leave();     // the next back key leaves the page
  static void Restart();   // starts the game again
  static void ShowGame();  // once the game has drawn something
  // Lets a helper of the page draw a sprite into this file of the cache. False if none of them can.
  struct Drawing {
    std::string Text;
    uint64_t Source = 0;  // tells it from others
    int Width = 0, Height = 0;
  };
  static bool DrawSprite(const std::string& path, const Drawing& drawing, bool isUrgent);
  static bool IsDrawingUrgent();  // whether any urgent one is still being drawn
  // The page stores the saved games' files beside the game, at once or soon. Returns how that ended the last
  // time.
  enum class Fault { None, NoRoom, Refused };
  static Fault StoreFiles(bool atOnce);
  static bool HasFailedToStore();  // the files are still in memory only
  static void ProtectFiles();      // asks the browser not to clear them
};

}  // namespace engine
