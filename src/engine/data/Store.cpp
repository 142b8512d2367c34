#include "engine/data/Store.h"

#include <fmt/format.h>

#include <algorithm>
#include <filesystem>
#include <memory>
#include <utility>
#include <vector>

#include "engine/base/Log.h"
#include "engine/base/ProcessState.h"
#include "engine/base/Text.h"
#include "engine/data/Assets.h"
#include "engine/inner/SaveFile.h"

namespace engine {

namespace fs = std::filesystem;

namespace {

constexpr const char* InUse = "Your saved game is in use: close the game that still runs, then start again.";
constexpr const char* NothingCanBeSaved =
    "Nothing can be saved on this device: make some room, then start again.";
constexpr const char* NoRoom = "Your progress can't be saved: there is no room left on this device.";
constexpr const char* Refused = "Your progress can't be saved: this device doesn't let the game write.";
constexpr const char* PartLost =
    "Your saved game was damaged, so some of your latest progress may be missing.";
constexpr const char* AllLost =
    "Your saved game was damaged and can't be read any more, so a new one begins.";
constexpr const char* Missing = "Your saved game was missing, so it goes on from an older copy.";

struct StoreState {
  std::string path;
  bool isOpen = false;
  SavedTables saved;
  std::optional<SavedTables> beforeTrial;
  std::unique_ptr<SaveFile> file;  // none while the disk refuses one
  bool diskRefused = false;
  bool isCopied = true;  // the older copy holds all of it

  std::vector<std::string> notices;
  size_t noticesTaken = 0;
};

StoreState& TheStore() {
  static StoreState& state = *new StoreState;
  return state;
}
ProcessState forgetStore(&Store::Close);

std::string CopyPath() {
  return TheStore().path + ".older";
}
SavedTables ReadCopy() {
  SavedTables older;
  SaveFile::Rescue(CopyPath(), older);
  return older;
}

// Together with its journal, which would else be played into the next file.
void MoveAside(const std::string& damaged) {
  std::string target;
  std::error_code error;
  int number = 0;
  do {
    target = fmt::format("{}.damaged-{}", damaged, ++number);
  } while (fs::exists(target, error));
  fs::rename(damaged + "-wal", target + "-wal", error);
  fs::rename(damaged, target, error);
}

// Everything in a new file, which gets this name only when it is whole.
bool WriteAnew(const std::string& path, bool keepsOld) {
  std::string draft = path + ".new";
  std::error_code error;
  bool isWritten = SaveFile::Create(draft, TheStore().saved);
  if (isWritten && keepsOld && fs::exists(path, error)) MoveAside(path);
  if (isWritten) fs::rename(draft, path, error);
  if (isWritten && !error) return true;
  for (const char* ending : {"", "-wal"}) fs::remove(draft + ending, error);
  return false;
}

// In place of a file that is damaged or out of reach.
bool BeginNewFile() {
  StoreState& state = TheStore();
  state.file.reset();
  if (!WriteAnew(state.path, true)) return false;
  state.file = std::make_unique<SaveFile>(state.path);
  state.saved.ForgetChanges();
  return true;
}

bool WriteChanges() {
  StoreState& state = TheStore();
  FileFault fault = FileFault::Refused;
  std::string reason = "the disk refuses a new file";
  if (state.file) {
    if (state.file->Write(state.saved)) {
      state.saved.ForgetChanges();
      return true;
    }
    fault = state.file->Fault();
    reason = state.file->Reason();
  }
  if ((!state.file || fault == FileFault::Damaged) && BeginNewFile()) {
    Log::Warning(fmt::format("{} is a new file now: {}", state.path, reason));
    return true;
  }
  if (!state.diskRefused)
    Log::Error(fmt::format("{} can't be written, trying again: {}", state.path, reason));
  Store::AddNotice(fault == FileFault::NoRoom ? NoRoom : Refused);
  return false;
}

// Of a file that is damaged, or of a disk that can't be written: what can be read goes on in memory, and in a
// new file if the disk takes one.
bool Rescue(FileFault fault, const std::string& reason) {
  StoreState& state = TheStore();
  state.saved = {};
  bool isWhole = SaveFile::Rescue(state.path, state.saved);
  state.saved.AddMissing(ReadCopy());
  isWhole &= !state.saved.HasChanged();
  bool isWritten = BeginNewFile();
  state.isOpen = isWritten || !state.saved.IsEmpty();
  if (isWritten) {
    Log::Error(
        fmt::format("{} is damaged ({}): kept aside, a new one has what could be read", state.path, reason));
  } else {
    Log::Error(fmt::format("{} can't be written: {}", state.path, reason));
    Store::AddNotice(!state.isOpen ? NothingCanBeSaved : fault == FileFault::NoRoom ? NoRoom : Refused);
  }
  if (state.isOpen && !isWhole) Store::AddNotice(state.saved.IsEmpty() ? AllLost : PartLost);
  return state.isOpen;
}

}  // namespace

// Opening and closing --------------------------------------------------------------------------------------

bool Store::Open(std::string_view game) {
  Close();
  StoreState& state = TheStore();
  state.path = fmt::format("{}/{}.save", Assets::DataFolder(), game);
  state.notices.clear();
  state.noticesTaken = 0;

  auto file = std::make_unique<SaveFile>(state.path);
  if (file->Fault() == FileFault::InUse) {
    Log::Error(fmt::format("{} can't be opened: {}", state.path, file->Reason()));
    AddNotice(InUse);
    return false;
  }
  if (file->Fault() != FileFault::None || !file->Read(state.saved)) {
    FileFault fault = file->Fault();
    std::string reason = file->Reason();
    file.reset();
    return Rescue(fault, reason);
  }
  state.file = std::move(file);
  state.isOpen = true;
  state.isCopied = state.saved.IsEmpty() || fs::exists(CopyPath());
  if (state.saved.IsEmpty()) state.saved.AddMissing(ReadCopy());
  if (state.saved.HasChanged()) {
    Log::Error(fmt::format("{} was missing: it goes on from {}", state.path, CopyPath()));
    AddNotice(Missing);
  }
  return true;
}

void Store::Close() {
  EndTrial();
  Flush(true);
  Abandon();
}

void Store::Abandon() {
  StoreState& state = TheStore();
  state.file.reset();
  state.isOpen = false;
  state.saved = {};
  state.beforeTrial.reset();
  state.diskRefused = false;
}

void Store::BeginTrial() {
  Flush();
  if (!TheStore().beforeTrial) TheStore().beforeTrial = TheStore().saved;
}
void Store::EndTrial() {
  if (TheStore().beforeTrial) TheStore().saved = *std::exchange(TheStore().beforeTrial, std::nullopt);
}

bool Store::IsOpen() {
  return TheStore().isOpen;
}
std::string Store::Path() {
  return TheStore().path;
}

bool Store::Flush(bool toDisk) {
  StoreState& state = TheStore();
  if (!state.isOpen || state.beforeTrial) return true;
  if (state.saved.HasChanged()) {
    if (!WriteChanges()) {
      state.diskRefused = true;
      return false;
    }
    if (state.diskRefused) Log::Info(fmt::format("{} is written again", state.path));
    state.diskRefused = false;
    state.isCopied = false;
  }
  if (!toDisk || !state.file) return true;
  bool isSafe = state.file->WaitForDisk();
  if (!state.isCopied) state.isCopied = WriteAnew(CopyPath(), false);
  return isSafe;
}

// Documents ------------------------------------------------------------------------------------------------

bool Store::Exists(std::string_view key) {
  return TheStore().saved.Documents.Texts.contains(key);
}

std::optional<std::string> Store::Read(std::string_view key) {
  const auto& texts = TheStore().saved.Documents.Texts;
  auto found = texts.find(key);
  return found == texts.end() ? std::nullopt : std::optional(found->second);
}

void Store::Write(std::string_view key, std::string text) {
  TheStore().saved.Documents.Put(key, std::move(text));
}
void Store::Remove(std::string_view key) {
  TheStore().saved.Documents.Remove(key);
}

std::optional<std::string> Store::ReplaceDamaged(std::string_view key) {
  std::optional<std::string> damaged = Read(key);
  if (!damaged) return std::nullopt;
  for (int number = 1;; ++number) {
    std::string copy = fmt::format("{}.damaged-{}", key, number);
    std::optional<std::string> earlier = Read(copy);
    if (!earlier) Write(copy, *damaged);
    if (!earlier || earlier == damaged) break;  // equal: from the last start
  }
  AddNotice(PartLost);
  SavedTables copy = ReadCopy();
  auto older = copy.Documents.Texts.find(key);
  if (older == copy.Documents.Texts.end() || older->second == *damaged) return std::nullopt;
  Write(key, older->second);
  return older->second;
}

// Settings -------------------------------------------------------------------------------------------------

std::string Store::GetText(std::string_view setting, std::string_view fallback) {
  const auto& texts = TheStore().saved.Settings.Texts;
  auto found = texts.find(setting);
  return found == texts.end() ? std::string(fallback) : found->second;
}

void Store::SetText(std::string_view setting, std::string_view value) {
  const auto& texts = TheStore().saved.Settings.Texts;
  auto found = texts.find(setting);
  if (found == texts.end() || found->second != value) TheStore().saved.Settings.Put(setting, std::string(value));
}

int Store::GetInt(std::string_view setting, int fallback) {
  return ParseInt(GetText(setting)).value_or(fallback);
}

void Store::SetInt(std::string_view setting, int value) {
  SetText(setting, std::to_string(value));
}

// Notices --------------------------------------------------------------------------------------------------

void Store::AddNotice(std::string sentence) {
  std::vector<std::string>& notices = TheStore().notices;
  if (std::find(notices.begin(), notices.end(), sentence) == notices.end())
    notices.push_back(std::move(sentence));
}

std::optional<std::string> Store::TakeNotice() {
  StoreState& state = TheStore();
  if (state.noticesTaken == state.notices.size()) return std::nullopt;
  return state.notices[state.noticesTaken++];
}

}  // namespace engine
