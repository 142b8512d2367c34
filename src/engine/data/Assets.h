#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// The files that ship with the game: assets/common, then the current game's own folder, whose files win.
class Assets {
public:
  static std::string Root();                   // the assets folder
  static void SetRoot(std::string folder);     // another folder; empty: the one found above the program again
  static void SetGame(std::string_view game);  // "game" or "hexgame"
  static const std::string& Game();

  // "tables/QL_ConfigEnemy.csv" in the game's folder, else in common; empty if there is none.
  static std::string Find(std::string_view path);
  static std::optional<std::string> ReadText(std::string_view path);
  // What lies in a folder and those below it, as paths from that folder and without the ending, sorted:
  // List("sprites", ".svg") gives "ui/ui_panel" and so on.
  static std::vector<std::string> List(std::string_view folder, std::string_view ending);

  // Where the game writes saved games and pictures: the user's own folder for it, unless another one was set
  // here or in the environment variable QUILLORA_DATA.
  static std::string DataFolder();
  static void SetDataFolder(std::string folder);  // empty: the user's own again
  static std::string CacheFolder();               // what is in it may vanish at any time
};

// Whole files, for tools and tests; none if it can't be read.
std::optional<std::string> ReadFile(const std::string& path);
// Through a temporary file beside it, so that a reader sees the old or the new one.
bool WriteFile(const std::string& path, std::string_view text);
// For files that belong together: all are written beside the old ones before the first is replaced.
struct FileText {
  std::string Path;
  std::string_view Text;
};
bool WriteFiles(const std::vector<FileText>& files);

}  // namespace engine
