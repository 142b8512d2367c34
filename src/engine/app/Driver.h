#pragma once

#include <functional>
#include <iosfwd>
#include <string>
#include <string_view>

#include "engine/app/Application.h"

namespace engine {

// Plays the game by a script, for tests, pictures and developers:
//
//   wait 2; tap BtnCraft; wait Popup; picture craft.png; expect Wallet.Gold >= 100
//
// Steps are parted by semicolons or lines; Help() lists them. Objects are named as SceneQuery.h says.
class Driver {
public:
  static constexpr double Frame = 1.0 / 60;  // how long the game's frames are while it is driven

  explicit Driver(Application& application);

  // Runs all steps up to the first that fails. Then it returns false and logs a line that names the step.
  bool Run(std::string_view script);
  // Runs lines as they come in; the game stands still in between. A failed line doesn't end it, but then the
  // result is false.
  bool RunLines(std::istream& lines);
  static std::string Help();  // all steps, a line each

  // Lets a game add steps and values. "give Gold 5" calls the step "give" with "Gold 5"; what a step answers
  // is printed, or is the reason why it failed. A value is JSON: "print Wallet", "expect Wallet.Gold = 5".
  using Step = std::function<bool(std::string_view arguments, std::string& answer)>;
  static void AddStep(std::string name, std::string help, Step step);
  static void AddValue(std::string name, std::function<std::string()> value);

  // For tests written in code. `place` is an object's name, or pixels from the lower left as "540,960".
  bool Tap(std::string_view place);
  void TapAt(Vector2 pixels, double seconds = 0.08);
  void Drag(Vector2 from, Vector2 to, double seconds, double rest = 0.1);  // `rest`: before it lets go
  void Carry(Vector2 from, Vector2 to, double seconds);                    // the finger stays down at the end
  void Drop(Vector2 at);
  void Wait(double seconds);
  bool WaitFor(std::string_view condition, double atMost);  // an object's name means: until it is shown
  bool WaitUntil(const std::function<bool()>& test, double atMost);

private:
  bool RunStep(std::string_view step, std::string& answer);

  Application& _application;
};

}  // namespace engine
