#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/base/Callback.h"
#include "engine/base/Math.h"

namespace engine {

struct ApplicationSettings {
  std::string Title = "Quillora";
  std::string Game = "game";  // its folder below assets
  std::string SaveName = "quillora";
  std::string DataFolder;        // for saved games; empty: the user's own, or a temporary one if headless
  Vector2 WindowSize{540, 960};  // of the window, or of the picture without one
  Rect SafeArea;                 // in pixels; empty: the whole screen
  bool Headless = false;         // draws off-screen, makes no sound, runs on a virtual clock
  bool Draws = true;             // without it nothing is drawn at all
  double FirstUtc = 0;           // at which the virtual clock starts, in seconds since 1970; 0: now
};

// The running program: window, sound, store and the frame loop, in this order each frame:
// input and gestures, start hooks, contacts, update, routines and tasks, tweens, late update, layout, draw,
// end-of-frame waits, destruction, one write of changed player data.
class Application {
public:
  explicit Application(ApplicationSettings settings);
  ~Application();

  // False if the saved game can't be opened. Then only a message to the player may run (Store::TakeNotice).
  bool IsReady() const;
  bool LoadScene(std::string_view name);
  // Runs frames until the window is closed; returns the exit code of the process.
  int Run();
  // The first half of a frame, up to its layout: moves the game on by this time.
  static void Advance(double seconds);
  // Runs one frame of this length.
  void Step(double seconds);
  // Runs many frames. A window shows them in real time, times the pace; without one they run at full speed.
  void StepFor(double seconds, double frame = 1.0 / 60);
  void SetPace(double pace);

  // What happens when a phone sends the game to the background and brings it back.
  void Pause();
  void Resume();
  // What the window's close button does: it quits, unless the function given to SetMayClose says no.
  void CloseWindow();
  void SetMayClose(Callback<bool()> mayClose);
  void SetScreen(Vector2 pixels, Rect safeArea = {});
  void Kill();                       // as if the system had killed it; it starts again with the same scene
  void LetTimePass(double seconds);  // moves only the date and time on, as if the player had been away

  bool SavePicture(const std::string& path);  // of the last frame, as PNG
  double FrameCost() const;                   // seconds of work in a frame, averaged over the latest ones

  static void Quit();  // after this frame
  static bool IsQuitting();
  static void SetTargetFrameRate(int framesPerSecond);
  static void SetVerticalSync(bool on);
  static Application* Current();

private:
  struct Parts;
  std::unique_ptr<Parts> _parts;
};

}  // namespace engine
