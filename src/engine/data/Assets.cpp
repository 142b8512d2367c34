/*
 * Turns the short path of a shipped file into a full one, lists folders of such files, and reads
 * and replaces whole files. The root, the game's name and the list of packed files are variables
 * shared by the lookups; root and list are worked out at first use. Lookups go through Exists and
 * FilesIn, which ask the list if it has entries and the disk otherwise. The variables have no
 * lock, so a call that changes them must not overlap with others.
 */
#include "engine/data/Assets.h"

#include <SDL.h>
#include <pwd.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <set>

#include "engine/base/Log.h"
#include "engine/base/ProcessState.h"
#include "engine/base/Text.h"

namespace engine {

namespace fs = std::filesystem;

namespace {

std::string game = "game";

// The nearest folder "assets" above the program, else above the working folder.
std::string FindRoot() {
  std::error_code error;
  char* base = SDL_GetBasePath();
  // If the working folder can't be told, current_path gives an empty path and the inner loop skips
  // it.
  for (fs::path start : {fs::path(base ? base : "."), fs::current_path(error)}) {
    for (fs::path folder = start; !folder.empty(); folder = folder.parent_path()) {
      if (fs::is_directory(folder / "assets", error)) {
        SDL_free(base);
        return (folder / "assets").string();
      }
      // The topmost folder is its own parent, so without this the climb would never end.
      if (folder == folder.root_path()) break;
    }
  }
  SDL_free(base);
  return "assets";
}

// An unset variable and an empty one both give an empty path, which callers take as "not set".
fs::path Setting(const char* name) {
  const char* value = std::getenv(name);
  return value ? value : "";
}

// Where the system wants files of this kind.
fs::path SystemFolder(const char* setting, const char* belowHome, const char* onPhone) {
  std::string_view platform = SDL_GetPlatform();
  if (platform == "Android" || platform == "iOS") {  // there each program has a folder of its own
    // SDL hands over memory that must go back through SDL_free, so the text is copied into a path
    // first. Null is fine for both steps.
    char* own = SDL_GetPrefPath("", "quillora");
    fs::path folder = own ? own : "";
    SDL_free(own);
    return folder / onPhone;
  }
  if (fs::path folder = Setting(setting); !folder.empty()) return folder / "quillora";
  fs::path home = Setting("HOME");
  // The user database is asked only if HOME is empty. Its record belongs to the system and is not
  // to be freed.
  const passwd* user = home.empty() ? getpwuid(getuid()) : nullptr;
  if (user && user->pw_dir) home = user->pw_dir;
  // With the home /home/ann and ".cache" this gives /home/ann/.cache/quillora. Without any home
  // the folder for temporary files has to do.
  return (home.empty() ? fs::temp_directory_path() : home / belowHome) / "quillora";
}

// A failure is only logged: the caller gets the path anyway and notices when it uses it. A folder
// that exists already is no error.
std::string MakeFolder(const fs::path& folder) {
  std::error_code error;
  fs::create_directories(folder, error);
  if (error) Log::Error(fmt::format("{}: {}", folder.string(), error.message()));
  return folder.string();
}

// Root() also keeps here what FindRoot found, so the search runs once until SetRoot empties it.
std::string root, dataFolder;  // where somebody has set one

// A phone's package can be read but not looked through. There a list tells what is in it: files.txt, a path a
// line. Empty where there is none.
std::optional<std::set<std::string, std::less<>>> packedFiles;
const std::set<std::string, std::less<>>& PackedFiles() {
  if (!packedFiles) {
    // Filled before reading, so that a missing list counts as an empty one and isn't looked for at
    // every call.
    packedFiles.emplace();
    std::string list = ReadFile(Assets::Root() + "/files.txt").value_or("");
    for (std::string_view line : Split(list, '\n')) {
      if (!Trim(line).empty()) packedFiles->emplace(Trim(line));
    }
  }
  return *packedFiles;
}

bool Exists(const std::string& asset) {
  std::error_code error;
  // Once the list has a single entry it alone decides: a file that lies on the disk but isn't
  // listed doesn't exist.
  if (!PackedFiles().empty()) return PackedFiles().contains(asset);
  return fs::is_regular_file(Assets::Root() + "/" + asset, error);
}

std::vector<std::string> PackedFilesIn(const std::string& folder) {
  std::vector<std::string> files;
  // The set is sorted, so all paths below the folder stand together, and the first one that begins
  // differently ends them. The slash keeps "common/sprites-old/a.svg" out of "common/sprites".
  for (auto at = PackedFiles().lower_bound(folder + "/"); at != PackedFiles().end(); ++at) {
    if (!at->starts_with(folder + "/")) break;
    files.push_back(at->substr(folder.size() + 1));
  }
  return files;
}

// Paths below the folder.
std::vector<std::string> FilesIn(const std::string& folder) {
  if (!PackedFiles().empty()) return PackedFilesIn(folder);
  std::vector<std::string> files;
  fs::path top = Assets::Root() + "/" + folder;
  std::error_code error;
  // A folder that is missing sets the error at once and gives an empty list, so a game needn't
  // have every folder that common has.
  for (fs::recursive_directory_iterator at(top, error), end; !error && at != end; at.increment(error)) {
    if (!at->is_directory(error)) files.push_back(at->path().lexically_relative(top).generic_string());
  }
  return files;
}

// A file that nobody may write is not to be replaced either, though its folder would allow it.
bool IsProtected(const fs::path& file) {
  std::error_code error;
  fs::perms anyone = fs::perms::owner_write | fs::perms::group_write | fs::perms::others_write;
  fs::file_status status = fs::status(file, error);
  // A file that doesn't exist yet is not protected. One with the mode 0444 is, one with 0644 is
  // not.
  return fs::exists(status) && (status.permissions() & anyone) == fs::perms::none;
}

}  // namespace

std::string Assets::Root() {
  if (root.empty()) root = FindRoot();
  return root;
}
void Assets::SetRoot(std::string folder) {
  root = std::move(folder);
  packedFiles.reset();
  AssetState::ForgetAll();
}

void Assets::SetGame(std::string_view name) {
  // The same name again must not throw away what is loaded. The packed list stays in either case,
  // since its paths begin with the game's folder and cover all of them.
  if (game == name) return;
  game = name;
  AssetState::ForgetAll();
}
const std::string& Assets::Game() {
  return game;
}

std::string Assets::Find(std::string_view path) {
  for (std::string_view place : {std::string_view(game), std::string_view("common")}) {
    std::string file = fmt::format("{}/{}", place, path);
    if (Exists(file)) return Root() + "/" + file;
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
    for (const std::string& name : FilesIn(fmt::format("{}/{}", place, folder))) {
      if (name.ends_with(ending)) names.push_back(name.substr(0, name.size() - ending.size()));
    }
  }
  // A file in both places comes up twice, and std::unique removes only neighbours, so sorting has
  // to come first.
  std::sort(names.begin(), names.end());
  names.erase(std::unique(names.begin(), names.end()), names.end());
  return names;
}

std::string Assets::DataFolder() {
  // SetDataFolder goes before the environment, and the environment before the system's folder. The
  // first two are taken as they are, without "quillora" below them.
  fs::path folder = dataFolder.empty() ? Setting("QUILLORA_DATA") : fs::path(dataFolder);
  return MakeFolder(folder.empty() ? SystemFolder("XDG_DATA_HOME", ".local/share", "data") : folder);
}
void Assets::SetDataFolder(std::string folder) {
  dataFolder = std::move(folder);
}
std::string Assets::CacheFolder() {
  fs::path folder = Setting("QUILLORA_CACHE");
  return MakeFolder(folder.empty() ? SystemFolder("XDG_CACHE_HOME", ".cache", "cache") : folder);
}

std::optional<std::string> ReadFile(const std::string& path) {
  std::error_code error;
  // Some systems open a folder for reading as if it were a file, so folders are turned away first.
  if (fs::is_directory(path, error)) return std::nullopt;
  // SDL also finds what lies in a phone's package.
  SDL_RWops* file = SDL_RWFromFile(path.c_str(), "rb");
  if (!file) return std::nullopt;
  // SDL answers with a negative size if it can't tell one; that becomes 0 and so an empty text.
  std::string text(static_cast<std::size_t>(std::max<Sint64>(SDL_RWsize(file), 0)), '\0');
  // Asks for one block as long as the file, so the answer is 1 only if every byte arrived. An
  // empty file has no such block and counts as read.
  bool isWhole = text.empty() || SDL_RWread(file, text.data(), text.size(), 1) == 1;
  SDL_RWclose(file);
  return isWhole ? std::optional(std::move(text)) : std::nullopt;
}

bool WriteFile(const std::string& path, std::string_view text) {
  return WriteFiles({{path, text}});
}

bool WriteFiles(const std::vector<FileText>& files) {
  std::error_code error;
  // Process number and counter keep the drafts of several programs or calls apart, even for the
  // same target.
  std::string ending = fmt::format(".{}-{}-draft", getpid(), SDL_GetPerformanceCounter());
  auto write = [&](const FileText& file) {
    fs::path target(file.Path);
    if (IsProtected(target)) return error = std::make_error_code(std::errc::permission_denied), false;
    if (target.has_parent_path()) fs::create_directories(target.parent_path(), error);
    std::ofstream draft(file.Path + ending, std::ios::binary);
    draft.write(file.Text.data(), static_cast<std::streamsize>(file.Text.size()));
    // Closing hands the last buffered bytes to the system, so a full disk may show only now. The
    // state has to be checked afterwards.
    draft.close();
    return draft.good();
  };
  auto replace = [&](const FileText& file) {
    fs::rename(file.Path + ending, file.Path, error);
    return !error;
  };

  auto failed = std::find_if_not(files.begin(), files.end(), write);
  // Replacing begins only when every draft is written, so a failure before that leaves all targets
  // as they were. If a rename fails, the files before it are already new.
  if (failed == files.end()) failed = std::find_if_not(files.begin(), files.end(), replace);
  if (failed == files.end()) return true;
  Log::Error(fmt::format("{} can't be written{}", failed->Path, error ? ": " + error.message() : ""));
  // Comes after the message, because it overwrites the error. Drafts that were renamed or never
  // made are simply not found.
  for (const FileText& file : files) fs::remove(file.Path + ending, error);
  return false;
}

}  // namespace engine
