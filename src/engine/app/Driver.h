#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/app/Application.h"

namespace engine {

// Plays the game by a script, for tests, pictures and developers:
//
//   wait 2; tap BtnCraft; wait 1; picture craft.png; print Wallet
//
// Steps are parted by semicolons or lines. Objects are named as the scene names them, by name or path.
class Driver {
public:
  explicit Driver(Application& application);

  // False, with a line in the log that names the step, at the first that fails.
  bool Run(std::string_view script);
  static std::string Help();  // all steps, a line each

  // Lets a game add steps: "print Wallet" calls the step "print" with "Wallet".
  using Step = std::function<bool(std::string_view arguments, std::string& answer)>;
  static void AddStep(std::string name, std::string help, Step step);

  // For tests written in code.
  bool Tap(std::string_view object);
  void TapAt(Vector2 pixels);
  void Drag(Vector2 from, Vector2 to, double seconds);
  void Wait(double seconds);
  bool WaitFor(std::string_view object, double atMost);  // until it is active

private:
  Application& _application;
};

}  // namespace engine
