#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct GameEntry {
  std::string Title;
  std::string Folder;      // below assets
  std::string SaveName;    // of the file with the player's data
  std::string FirstScene;  // unless the command line names another
};

// Plays the game as the command line asks for; answers the exit code.
// Where there is no display the scene plays its tour off-screen: the steps in scenes/<name>.tour.
int Launch(const std::vector<std::string_view>& arguments, const GameEntry& game);

}  // namespace engine
