#include "engine/inner/Page.h"

#ifdef __EMSCRIPTEN__
#include <emscripten.h>

#include "engine/app/Driver.h"

// For the browser's console, and who plays from there: Module.ccall('Drive', 'boolean', ['string'], ['print scene']).
extern "C" EMSCRIPTEN_KEEPALIVE bool Drive(const char* steps) {
  return engine::Driver(*engine::Application::Current()).Run(steps);
}

namespace engine {

bool Page::IsOnPhone() {
  static const bool isOnPhone = EM_ASM_INT({ return Module.device.isPhone() });
  return isOnPhone;
}
float Page::Dpi() {
  return static_cast<float>(EM_ASM_DOUBLE({ return Module.device.dotsPerInch() }));
}

Rect Page::SafeArea(Vector2 screen) {
  auto taken = [](int side) {
    return static_cast<float>(EM_ASM_DOUBLE({ return Module.device.safeArea()[$0] }, side));
  };
  const float left = taken(0) * screen.x, top = taken(1) * screen.y;
  const float right = taken(2) * screen.x, bottom = taken(3) * screen.y;
  return {left, bottom, screen.x - left - right, screen.y - top - bottom};
}

void Page::Vibrate(float seconds) {
  EM_ASM({ Module.device.vibrate($0) }, seconds * 1000);
}
void Page::Leave() {
  EM_ASM({ Module.device.leave() });
}
void Page::Restart() {
  EM_ASM({ Module.device.restart() });
}
void Page::ShowGame() {
  EM_ASM({ Module.onFirstFrame() });
}
Page::Fault Page::StoreFiles(bool atOnce) {
  return static_cast<Fault>(EM_ASM_INT({ return Module.saves.changed($0) }, atOnce));
}

}  // namespace engine
#endif
