#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct GameEntry {
  std::string Title;
  std::string Folder;      // below assets
  std::string SaveName;    // the saved game's file, without its ending
  std::string FirstScene;  // unless the command line names another
};

// Plays the game as the command line asks; returns the exit code. Without a display it plays the scene's tour
// off-screen: the steps in scenes/<name>.tour.
int Launch(const std::vector<std::string_view>& arguments, const GameEntry& game);

}  // namespace engine
