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
  std::string DataFolder;        // for the saved game; empty: the user's, or without a window a passing one
  Vector2 WindowSize{540, 960};  // of the window, or of the picture without one
  Rect SafeArea;                 // in pixels; empty: all of it
  bool Headless = false;         // draws off-screen, makes no sound, runs on a virtual clock
  bool Draws = true;             // without it nothing is drawn at all
  double FirstUtc = 0;           // of the virtual clock, in seconds since 1970; 0: now
};

// The running program: window, sound, store and the frame loop, in this order each frame:
// input and gestures, start hooks, contacts, update, routines and tasks, tweens, late update, layout, draw,
// end-of-frame waits, destruction, one write of changed player data.
class Application {
public:
  explicit Application(ApplicationSettings settings);
  ~Application();

  // False if the saved game can't be opened: then nothing may run but what tells the player
  // (Store::TakeNotice).
  bool IsReady() const;
  bool LoadScene(std::string_view name);
  // Until the window is closed; answers the process' exit code.
  int Run();
  // The first half of a frame, up to its layout: everything moves on by this time.
  static void Advance(double seconds);
  // One frame that lasts this long.
  void Step(double seconds);
  // Frame by frame; a window shows them as fast as they would pass, times the pace.
  void StepFor(double seconds, double frame = 1.0 / 60);
  void SetPace(double pace);

  // What the phone does to a game.
  void Pause();
  void Resume();
  // By its own button the window closes unless somebody has work that isn't saved, and says no.
  void CloseWindow();
  void SetMayClose(Callback<bool()> mayClose);
  void SetScreen(Vector2 pixels, Rect safeArea = {});
  void Kill();                       // without a word to the game; it starts again with the same scene
  void LetTimePass(double seconds);  // on the world's clock only: the player was away

  bool SavePicture(const std::string& path);  // of the last frame, as PNG
  double FrameCost() const;                   // seconds that it takes to make a frame, lately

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
