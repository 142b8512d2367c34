#pragma once

#include <string>

#include "engine/base/Callback.h"
#include "engine/base/Math.h"

namespace engine {

enum class ScreenOrientation { Portrait, Landscape };

// The machine that the game runs on.
class Device {
public:
  static Vector2 ScreenSize();  // pixels
  static Rect SafeArea();       // pixels from the lower left
  static float Dpi();           // dots per inch; where nobody knows, 160 on phones and 96 elsewhere
  static ScreenOrientation Orientation();
  static bool IsMobile();
  static std::string VersionText();  // of the game
  static int VersionCode();
  static int MemoryMegabytes();
  static int ProcessorCount();
  static int GraphicsMemoryMegabytes();
  static int ShaderLevel();  // 30 for OpenGL ES 3.0, 35 from 3.1 on
  static double SecondsSinceBoot();
  // A short buzz, 0 to 1 strong; nothing where there is no motor.
  static void Vibrate(float seconds, float strength);
  // The clipboard's text.
  static std::string CopiedText();
  static void CopyText(const std::string& text);
  // What the back key does where the game has nothing to close: a phone shows its home screen and pauses the
  // game.
  static void LeaveToHomeScreen();

  static Event<>& OnScreenChanged();

  // Set by the window, the driver and tests. An empty safe area means the whole screen, 0 dpi an unknown
  // density.
  static void SetScreen(Vector2 size, Rect safeArea = {}, float dpi = 0);
};

}  // namespace engine
