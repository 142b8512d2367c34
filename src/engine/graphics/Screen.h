#pragma once

#include <string>

#include "engine/base/Callback.h"
#include "engine/graphics/Bitmap.h"

struct SDL_Window;

namespace engine {

enum class ScreenKind {
  Window,
  Picture,  // the same without a window or a display: for tests, scripts and CI
  None      // nothing is drawn; sizes of sprites and texts are known all the same
};

struct ScreenSettings {
  ScreenKind Kind = ScreenKind::Window;
  std::string Title;
  Vector2 Size{540, 960};  // of the window, or of the picture in pixels
};

// What the player looks at. The application opens it first and closes it last. Each frame it calls Draw, then
// runs all that waits for EndOfFrame (it may Read the picture), then Present.
class Screen {
public:
  // False, with the reason in the log, if there is no way to draw; then it is as if None had been asked for.
  static bool Open(const ScreenSettings& settings);
  static void Close();
  static void Renew();  // the system has lost all textures: they are made again
  static bool Draws();
  static SDL_Window* Window();  // none without one

  static Vector2 Size();               // in pixels; a window's follows the window
  static void Resize(Vector2 pixels);  // a window gets no larger than the display

  // Draws what every camera sees, then the layers that have no camera.
  static void Draw();
  // Only in a browser's page: true while some pictures are still being drawn in the background. The last
  // frame stays on the screen until then.
  static bool IsWaiting();
  static void Present();
  // Draws pictures in the background that will be shown soon, about as large as they were designed.
  static void Prepare(const std::vector<const struct Sprite*>& sprites);
  static Bitmap Read();  // what Draw has drawn; empty without graphics
  // `paint` draws over everything with OpenGL, each time a frame is painted. For developers' tools.
  static void SetOverlay(Callback<void()> paint);

  // For developers, of the last frame.
  struct Counts {
    int DrawCalls = 0, Quads = 0, AtlasPages = 0;
  };
  static Counts LastFrame();
  static class Atlas& GetAtlas();  // only while it draws
  static int Context();            // changes whenever all textures were lost and made anew
};

}  // namespace engine
