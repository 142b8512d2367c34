#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/base/Math.h"

namespace engine {

struct ApplicationSettings {
  std::string Title = "Quillora";
  std::string Game = "game";  // its folder below assets
  std::string SaveName = "quillora";
  Vector2 WindowSize{540, 960};  // of the window, or of the picture without one
  Rect SafeArea;                 // in pixels; empty: all of it
  bool Headless = false;         // draws off-screen, makes no sound, runs on a virtual clock
  bool Draws = true;             // without it nothing is drawn at all
};

// The running program: window, sound, store and the frame loop, in this order each frame:
// input and gestures, start hooks, contacts, update, routines and tasks, tweens, late update, layout, draw,
// end-of-frame waits, destruction, one write of changed player data.
class Application {
public:
  explicit Application(ApplicationSettings settings);
  ~Application();

  bool LoadScene(std::string_view name);
  // Until the window is closed; answers the process' exit code.
  int Run();
  // One frame that lasts this long.
  void Step(double seconds);
  void StepFor(double seconds, double frame = 1.0 / 60);

  // What the phone does to a game.
  void Pause();
  void Resume();

  bool SavePicture(const std::string& path);  // of the last frame, as PNG

  static void Quit();  // after this frame
  static void SetTargetFrameRate(int framesPerSecond);
  static Application* Current();

private:
  struct Parts;
  std::unique_ptr<Parts> _parts;
};

}  // namespace engine
