/*
 * Joins the game to the browser page it runs in, and is empty in builds without Emscripten. The
 * methods of Page hand their arguments to scripts under Module.device, Module.pictures and
 * Module.saves, and turn the number that comes back into the engine's types. In the other
 * direction, the page calls the two exported C functions to drive the game or to have a sprite's
 * file made.
 */
#include "engine/inner/Page.h"

#ifdef __EMSCRIPTEN__
#include <emscripten.h>

#include <cstdlib>

#include "engine/app/Driver.h"
#include "engine/inner/SpriteTexels.h"

// For the browser's console, and who plays from there:
// Module.ccall('Drive', 'boolean', ['string'], ['print scene']).
extern "C" EMSCRIPTEN_KEEPALIVE bool Drive(const char* steps) {
  return engine::Driver(*engine::Application::Current()).Run(steps);
}

// For the page's helpers: the file's length in four bytes, then the file.
extern "C" EMSCRIPTEN_KEEPALIVE const char* DrawSpriteFile(const char* drawing, int width, int height,
                                                           const char* source) {
  // Static, because the page reads the bytes after the return; they stay valid until the next
  // call.
  static std::string file;
  file = engine::SpriteFile(drawing, width, height, std::strtoull(source, nullptr, 10));
  // Measured before the insertion, so it leaves out its own four bytes: a file of 300 bytes
  // returns 304, beginning with 300.
  const auto length = static_cast<uint32_t>(file.size());
  file.insert(0, reinterpret_cast<const char*>(&length), sizeof length);
  return file.data();
}

namespace engine {

bool Page::IsOnPhone() {
  static const bool isOnPhone = EM_ASM_INT({return Module.device.isPhone()});
  return isOnPhone;
}
float Page::Dpi() {
  return static_cast<float>(EM_ASM_DOUBLE({return Module.device.dotsPerInch()}));
}

Rect Page::SafeArea(Vector2 screen) {
  auto taken = [](int side) {
    return static_cast<float>(EM_ASM_DOUBLE({return Module.device.safeArea()[$0]}, side));
  };
  // The page answers in shares of the screen, in the order left, top, right, bottom.
  const float left = taken(0) * screen.x, top = taken(1) * screen.y;
  const float right = taken(2) * screen.x, bottom = taken(3) * screen.y;
  return {left, bottom, screen.x - left - right, screen.y - top - bottom};
}

void Page::Vibrate(float seconds) {
  EM_ASM({Module.device.vibrate($0)}, seconds * 1000);
}
void Page::Leave() {
  EM_ASM({Module.device.leave()});
}
void Page::Restart() {
  EM_ASM({Module.device.restart()});
}
void Page::ShowGame() {
  EM_ASM({Module.onFirstFrame()});
}
bool Page::DrawSprite(const std::string& path, const Drawing& drawing, bool isUrgent) {
  // Sent as text, since a JavaScript number is exact only up to 2^53; DrawSpriteFile parses it
  // back.
  const std::string source = std::to_string(drawing.Source);
  return EM_ASM_INT(
      { return Module.pictures.draw(UTF8ToString($0), UTF8ToString($1), UTF8ToString($2), $3, $4, $5); },
      path.c_str(), source.c_str(), drawing.Text.c_str(), drawing.Width, drawing.Height, isUrgent);
}
bool Page::IsDrawingUrgent() {
  return EM_ASM_INT({return Module.pictures.isAwaited()});
}
Page::Fault Page::StoreFiles(bool atOnce) {
  // The page's numbers must follow the order of Fault.
  return static_cast<Fault>(EM_ASM_INT({return Module.saves.changed($0)}, atOnce));
}
bool Page::HasFailedToStore() {
  return EM_ASM_INT({return Module.saves.fault});
}
void Page::ProtectFiles() {
  EM_ASM({Module.saves.protect()});
}

}  // namespace engine
#endif
