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
  // What was copied, here or in another program.
  static std::string CopiedText();
  static void CopyText(const std::string& text);
  // For a back key when there is nothing to go back from: a phone shows its home screen and pauses the game.
  static void LeaveToHomeScreen();

  static Event<>& OnScreenChanged();

  // For the window, the driver and tests. An empty safe area: all of the screen; 0 dpi: unknown.
  static void SetScreen(Vector2 size, Rect safeArea = {}, float dpi = 0);
};

}  // namespace engine
