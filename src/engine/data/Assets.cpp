#include "engine/data/Assets.h"

#include <SDL.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "engine/base/Log.h"
#include "engine/base/ProcessState.h"

namespace engine {

namespace fs = std::filesystem;

namespace {

std::string game = "game";
ProcessState forget([] { game = "game"; });

// The nearest folder "assets" above the program, else above the working folder.
std::string FindRoot() {
  std::error_code error;
  char* base = SDL_GetBasePath();
  for (fs::path start : {fs::path(base ? base : "."), fs::current_path(error)}) {
    for (fs::path folder = start; !folder.empty(); folder = folder.parent_path()) {
      if (fs::is_directory(folder / "assets", error)) {
        SDL_free(base);
        return (folder / "assets").string();
      }
      if (folder == folder.root_path()) break;
    }
  }
  SDL_free(base);
  return "assets";
}

std::string UserFolder(const char* ownSetting, const char* systemSetting, const char* belowHome) {
  auto setting = [](const char* name) {
    const char* value = std::getenv(name);
    return fs::path(value ? value : "");
  };
  fs::path folder = setting(ownSetting);
  if (folder.empty()) {
    folder = setting(systemSetting);
    if (folder.empty())
      folder = setting("HOME").empty() ? fs::temp_directory_path() : setting("HOME") / belowHome;
    folder /= "quillora";
  }
  std::error_code error;
  fs::create_directories(folder, error);
  if (error) Log::Error(fmt::format("{}: {}", folder.string(), error.message()));
  return folder.string();
}

}  // namespace

std::string Assets::Root() {
  static const std::string root = FindRoot();
  return root;
}

void Assets::SetGame(std::string_view name) {
  game = name;
}
const std::string& Assets::Game() {
  return game;
}

std::string Assets::Find(std::string_view path) {
  std::error_code error;
  for (std::string_view place : {std::string_view(game), std::string_view("common")}) {
    std::string file = fmt::format("{}/{}/{}", Root(), place, path);
    if (fs::is_regular_file(file, error)) return file;
  }
  return {};
}

std::optional<std::string> Assets::ReadText(std::string_view path) {
  std::string file = Find(path);
  return file.empty() ? std::nullopt : ReadFile(file);
}

std::vector<std::string> Assets::List(std::string_view folder, std::string_view ending) {
  std::vector<std::string> names;
  for (std::string_view place : {std::string_view(game), std::string_view("common")}) {
    fs::path top = fmt::format("{}/{}/{}", Root(), place, folder);
    std::error_code error;
    for (fs::recursive_directory_iterator at(top, error), end; !error && at != end; at.increment(error)) {
      std::string name = at->path().lexically_relative(top).generic_string();
      if (!name.ends_with(ending) || at->is_directory(error)) continue;
      names.push_back(name.substr(0, name.size() - ending.size()));
    }
  }
  std::sort(names.begin(), names.end());
  names.erase(std::unique(names.begin(), names.end()), names.end());
  return names;
}

std::string Assets::DataFolder() {
  return UserFolder("QUILLORA_DATA", "XDG_DATA_HOME", ".local/share");
}
std::string Assets::CacheFolder() {
  return UserFolder("QUILLORA_CACHE", "XDG_CACHE_HOME", ".cache");
}

std::optional<std::string> ReadFile(const std::string& path) {
  std::error_code error;
  if (!fs::is_regular_file(path, error)) return std::nullopt;
  std::ifstream file(path, std::ios::binary);
  std::string text(static_cast<std::size_t>(fs::file_size(path, error)), '\0');
  if (error || !file.read(text.data(), static_cast<std::streamsize>(text.size()))) return std::nullopt;
  return text;
}

bool WriteFile(const std::string& path, std::string_view text) {
  std::error_code error;
  fs::path target(path);
  if (target.has_parent_path()) fs::create_directories(target.parent_path(), error);
  std::string draft = fmt::format("{}.{}-draft", path, SDL_GetPerformanceCounter());
  bool written = false;
  {
    std::ofstream file(draft, std::ios::binary);
    file.write(text.data(), static_cast<std::streamsize>(text.size()));
    file.close();
    written = file.good();
  }
  if (written) fs::rename(draft, path, error);
  if (written && !error) return true;
  Log::Error(fmt::format("{} can't be written{}", path, error ? ": " + error.message() : ""));
  fs::remove(draft, error);
  return false;
}

}  // namespace engine
