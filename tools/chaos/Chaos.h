#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace engine {
class Application;
}

// Plays a game in short runs, breaks whatever can break in between, and looks each time whether the player
// has got back what he saw.
struct ChaosGame {
  std::string Name;                 // of its folder in the assets
  std::string Scene;                // where it is played
  void (*Begin)();                  // in the scene, before its second frame
  void (*Play)();                   // in every frame
  std::vector<int64_t> (*Shown)();  // what a player would miss, always in the same order
  std::vector<std::string> Names;   // of those
  size_t Amounts;  // so many at first are amounts, of which one that a frame has passed may be there too
};

// The command line of such a program, which answers what main answers.
int RunChaos(int argc, char** argv, const ChaosGame& game);
