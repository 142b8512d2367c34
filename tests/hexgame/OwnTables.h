/*
 * Gives a test a throwaway asset root in which the game's tables are real copies and the rest is
 * linked to the project's assets. The constructor builds the folder and points engine::Assets at
 * it; the destructor resets the root and deletes the folder. Tables changed here must therefore be
 * loaded while the object lives.
 */
#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <string>

#include "engine/base/Log.h"
#include "engine/data/Assets.h"

namespace Tarnholm {

// The game's assets with tables of their own, which a test may change.
class OwnTables {
public:
  OwnTables() {
    namespace fs = std::filesystem;
    // mkdtemp fills in the X's in place, so this has to be a writable array.
    char name[] = "/tmp/quillora-test-XXXXXX";
    _folder = mkdtemp(name);
    fs::path assets = fs::path(PROJECT_DIR) / "assets", game = fs::path(_folder) / "hexgame";
    fs::create_directories(game);
    fs::create_directory_symlink(assets / "common", fs::path(_folder) / "common");
    for (const auto& entry : fs::directory_iterator(assets / "hexgame")) {
      if (entry.path().filename() != "tables") {
        fs::create_symlink(entry.path(), game / entry.path().filename());
      }
    }
    // Copied, since writing through a link would change the project's own tables.
    fs::copy(assets / "hexgame" / "tables", game / "tables");
    engine::Assets::SetRoot(_folder);
  }
  ~OwnTables() {
    engine::Assets::SetRoot("");
    // Removes the links themselves without following them.
    std::filesystem::remove_all(_folder);
  }

  std::string Path(const std::string& table) const { return _folder + "/hexgame/tables/" + table + ".tsv"; }
  std::string Read(const std::string& table) const { return engine::ReadFile(Path(table)).value_or("none"); }
  void Write(const std::string& table, std::string_view text) const { engine::WriteFile(Path(table), text); }

private:
  std::string _folder;
};

}  // namespace Tarnholm
