#pragma once

#include <span>
#include <string>
#include <string_view>

namespace engine {

class Application;
class Driver;

// A step of scripted play that every game has.
struct DriverStep {
  std::string_view Name, Arguments, Help;
  bool (*Call)(Driver& driver, Application& game, std::string_view arguments, std::string& answer);
};
std::span<const DriverStep> DriverSteps();

// Cuts the first word off; quotes hold words together.
std::string_view TakeWord(std::string_view& text);

}  // namespace engine
