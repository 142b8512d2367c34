/*
 * Answers questions about the machine from one shared screen record and from SDL, or from the
 * browser page where the game runs in one. SetScreen stores size, safe area and density together
 * and raises the change event only when one of them differs. Before its first call the record
 * tells of a 1080 by 1920 portrait screen of unknown density.
 */
#include "engine/app/Device.h"

#include <SDL.h>
#include <epoxy/gl.h>

#include "engine/base/ProcessState.h"
#include "engine/graphics/Screen.h"
#include "engine/inner/Page.h"

namespace engine {

namespace {

constexpr float UnknownPhoneDpi = 160, UnknownDesktopDpi = 96;

struct DeviceState {
  Vector2 size{1080, 1920};
  Rect safeArea{0, 0, 1080, 1920};
  float dpi = 0;
  Event<> onScreenChanged;
};

// Made on first use and not destroyed at exit, so static destructors may still call in here.
DeviceState& TheDevice() {
  static DeviceState& state = *new DeviceState;
  return state;
}
// Assigning a fresh state also drops the listeners, because a moved event brings its own empty
// list along.
ProcessState forgetDevice([] { TheDevice() = {}; });

}  // namespace

Vector2 Device::ScreenSize() {
  return TheDevice().size;
}
Rect Device::SafeArea() {
  return TheDevice().safeArea;
}
float Device::Dpi() {
  if (TheDevice().dpi > 0) return TheDevice().dpi;
  return IsMobile() ? UnknownPhoneDpi : UnknownDesktopDpi;
}
ScreenOrientation Device::Orientation() {
  // A square screen counts as portrait.
  return TheDevice().size.x > TheDevice().size.y ? ScreenOrientation::Landscape : ScreenOrientation::Portrait;
}

bool Device::IsMobile() {
  if constexpr (Page::IsHere) return Page::IsOnPhone();
  std::string_view platform = SDL_GetPlatform();
  return platform == "Android" || platform == "iOS";
}

std::string Device::VersionText() {
  return "1.0.0";
}
int Device::VersionCode() {
  return 1;
}

int Device::MemoryMegabytes() {
  return SDL_GetSystemRAM();
}
int Device::ProcessorCount() {
  return SDL_GetCPUCount();
}
int Device::GraphicsMemoryMegabytes() {
  // Phones share theirs with the processor and don't tell how much they would use.
  return MemoryMegabytes() / 4;
}
int Device::ShaderLevel() {
  // Draws() comes first because the version can be read only from a current GL context. Version
  // 3.1 reads as 31.
  return Screen::Draws() && epoxy_gl_version() >= 31 ? 35 : 30;
}

double Device::SecondsSinceBoot() {
#ifdef CLOCK_BOOTTIME
  // This clock also counts the time the machine slept. The fallback below counts from SDL's start,
  // not from boot.
  timespec time{};
  if (clock_gettime(CLOCK_BOOTTIME, &time) == 0) {
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
  }
#endif
  return static_cast<double>(SDL_GetTicks64()) / 1000;
}

void Device::Vibrate(float seconds, float strength) {
  if (!IsMobile()) return;
  if constexpr (Page::IsHere) return Page::Vibrate(seconds);
  // Opened at the first buzz and kept. A failure is kept as null too, so a phone without a motor
  // isn't asked again.
  static SDL_Haptic* const motor = [] {
    SDL_Haptic* found = SDL_InitSubSystem(SDL_INIT_HAPTIC) == 0 ? SDL_HapticOpen(0) : nullptr;
    return found && SDL_HapticRumbleInit(found) == 0 ? found : nullptr;
  }();
  if (motor) SDL_HapticRumblePlay(motor, Clamp01(strength), static_cast<Uint32>(ToInt32(seconds * 1000.0)));
}

std::string Device::CopiedText() {
  char* copied = SDL_GetClipboardText();
  std::string text = copied ? copied : "";
  SDL_free(copied);
  return text;
}
void Device::CopyText(const std::string& text) {
  SDL_SetClipboardText(text.c_str());
}

void Device::LeaveToHomeScreen() {
  if constexpr (Page::IsHere) return Page::Leave();
  if (IsMobile() && Screen::Window()) SDL_MinimizeWindow(Screen::Window());
}

Event<>& Device::OnScreenChanged() {
  return TheDevice().onScreenChanged;
}

void Device::SetScreen(Vector2 size, Rect safeArea, float dpi) {
  DeviceState& state = TheDevice();
  // Filled in before the comparison, so that an empty area and the same full screen count as no
  // change.
  if (safeArea.width <= 0 || safeArea.height <= 0) safeArea = {0, 0, size.x, size.y};
  if (state.size == size && state.safeArea == safeArea && state.dpi == dpi) return;
  state.size = size;
  state.safeArea = safeArea;
  state.dpi = dpi;
  // Raised last, so that listeners already read the new values.
  state.onScreenChanged.Raise();
}

}  // namespace engine
