#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {

// A game that the program can start: its folder below assets, and where it begins.
struct GameEntry {
  std::string Folder, Title, SaveName, FirstScene;
};

// Starts what the command line asks for, the first game's first scene without a word; answers the exit code.
// Where there is no display the scene plays its tour off-screen: the steps in scenes/<name>.tour.
int Launch(const std::vector<std::string_view>& arguments, const std::vector<GameEntry>& games);

}  // namespace engine
