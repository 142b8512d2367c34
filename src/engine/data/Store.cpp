#include "engine/data/Store.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <filesystem>
#include <memory>
#include <utility>
#include <vector>

#include "engine/base/Log.h"
#include "engine/base/ProcessState.h"
#include "engine/base/Text.h"
#include "engine/data/Assets.h"
#include "engine/inner/Page.h"
#include "engine/inner/SaveFile.h"
#include "engine/inner/SpriteTexelsCache.h"

namespace engine {

namespace fs = std::filesystem;

namespace {

constexpr const char* InUse = "The game is already running. Close it there, then start again.";
constexpr const char* NothingCanBeSaved =
    "The game can't save on this device. Check its free space, then start again.";
constexpr const char* NoRoom = "Your progress can't be saved: there is no room left on this device.";
constexpr const char* Refused = "Your progress can't be saved: this device doesn't allow it.";
constexpr const char* PartLost =
    "Your saved game was damaged, so some of your latest progress may be missing.";
constexpr const char* AllLost =
    "Your saved game was damaged and can't be read any more, so a new one begins.";
constexpr const char* Missing = "Your saved game was missing, so it goes on from an older copy.";
constexpr const char* Incomplete =
    "A part of your saved game was missing, and maybe some of your latest progress with it.";
constexpr const char* Unreadable = "Your saved game can't be opened right now. Please try again later.";
// The setting that keeps a notice until the player has read it.
constexpr const char* Untold = "Notice";

struct StoreState {
  std::string path;
  bool isOpen = false;
  SavedTables saved;
  std::optional<SavedTables> beforeTrial;
  std::unique_ptr<MarkFile> mark;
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
// The new file's name until it takes the place of the saved game. A file has this name only once it is whole.
std::string NextPath() {
  return TheStore().path + ".new";
}

SavedTables ReadCopy() {
  SavedTables older;
  RescueTables(CopyPath(), older);
  return older;
}

DamagedFiles Damaged() {
  return DamagedFiles(TheStore().path);
}

// On a full disk: removes what is missed least. False once nothing is left but the saved game and its older
// copy.
bool GiveRoom() {
  return SpriteCache::Clear() || Damaged().Remove();
}

// Everything in a new file, which gets its name only when it is whole.
bool WriteAnew(const std::string& path) {
  const std::string draft = path + ".draft";
  std::error_code error;
  fs::create_directories(fs::path(path).parent_path(), error);
  do {
    if (SaveFile::Create(draft, TheStore().saved, path != CopyPath())) {
      fs::rename(draft, path, error);
      if (!error) return true;
    }
    for (const char* ending : {"", "-wal"}) fs::remove(draft + ending, error);
  } while (GiveRoom());
  return false;
}

// Begins a new file in place of one that is damaged or out of reach. All other files of the game are older.
bool BeginNewFile() {
  StoreState& state = TheStore();
  state.file.reset();
  state.saved.ChangeAll();
  state.saved.NumberChanges();
  if (!WriteAnew(NextPath())) return false;

  std::error_code error;
  state.mark->Renew();
  if (state.mark->IsInUse()) {  // another game has begun where our files were taken away
    fs::remove(NextPath(), error);
    return false;
  }

  Damaged().Add();
  fs::rename(NextPath(), state.path, error);
  if (error) return false;
  state.file = std::make_unique<SaveFile>(state.path);
  state.mark->Write(state.saved.Mark());
  state.saved.ForgetChanges();
  state.isCopied = false;
  return true;
}

// The journal may have taken all the room there was. If there is none even once it is in the file, a game that
// goes on is worth more than its older copies.
bool WriteMakingRoom() {
  StoreState& state = TheStore();
  auto isWritten = [&] { return state.file->WaitForDisk() && state.file->Write(state.saved); };
  do {
    if (isWritten()) return true;
    if (state.file->Fault() != FileFault::NoRoom) return false;
  } while (GiveRoom());
  std::error_code ignored;
  fs::remove(CopyPath(), ignored);
  state.isCopied = false;
  return isWritten();
}

bool WriteChanges() {
  StoreState& state = TheStore();
  FileFault fault = FileFault::Refused;
  std::string reason = "the disk refuses a new file";
  state.saved.NumberChanges();

  if (state.file) {
    bool isWritten = state.file->Write(state.saved);
    if (!isWritten && state.file->Fault() != FileFault::Damaged && !state.diskRefused)
      isWritten = WriteMakingRoom();
    if (isWritten) {
      state.mark->Write(state.saved.Mark());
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

// The next time that the disk is full or can't be written, the player is told again.
void ForgetRefusal() {
  StoreState& state = TheStore();
  for (const char* sentence : {NoRoom, Refused}) {
    auto found = std::find(state.notices.begin(), state.notices.end(), sentence);
    if (found == state.notices.end()) continue;
    if (found < state.notices.begin() + static_cast<std::ptrdiff_t>(state.noticesTaken)) --state.noticesTaken;
    state.notices.erase(found);
  }
}

// It is there, but the system doesn't let us read it: whatever we began now would take its place.
bool IsLocked(const std::string& path) {
  const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
  if (file >= 0) close(file);
  return file < 0 && errno != ENOENT && errno != ENOTDIR;
}

// Whether the older copy is newer than what was just read.
bool IsCopyNewer() {
  const SavedTables& saved = TheStore().saved;
  if (saved.IsEmpty()) return SaveFile::HasContent(CopyPath()) || Damaged().Exist();
  const int64_t written = saved.Mark().Written, copied = SaveFile::LastWriteIn(CopyPath());
  return (copied == 0 || copied > written) && ReadCopy().Mark().Written > written;
}

// Why the file can't go on as it is; empty if it can.
std::string FindFlaw(SaveFile& file) {
  StoreState& state = TheStore();
  if (file.Fault() != FileFault::None || !file.Read(state.saved)) return file.Reason();
  if (SaveFile::HasContent(NextPath())) return "another was to replace it";
  const std::optional<SaveMark> last = state.mark->Read();
  const SaveMark found = state.saved.Mark();
  if (found != last) {
    if (last && found.Written <= last->Written) return "it lacks what was written last";
    if (!last && found.Written > 0 && state.mark->IsOpen()) return "nothing tells whether it is the newest";
    state.mark->Write(found);
  }
  return IsCopyNewer() ? "its copy is newer" : "";
}

// Collects texts from all copies. Returns what to tell the player about losses; none if nothing was lost.
const char* GatherCopies(bool wasMissing) {
  StoreState& state = TheStore();
  const std::optional<SaveMark> last = state.mark->Read();
  state.saved = {};
  bool isWhole = RescueTables(state.path, state.saved);
  isWhole |= RescueTables(NextPath(), state.saved);
  bool isCopyNewer = state.saved.TakeNewer(ReadCopy());

  auto isAllThere = [&] { return last && last->Written > 0 && state.saved.Mark() == last; };
  for (int number = 1; number <= DamagedFiles::MostKept && !isAllThere(); ++number) {
    SavedTables damaged;
    RescueTables(Damaged().Path(number), damaged);
    isCopyNewer |= state.saved.TakeNewer(damaged);
  }
  if (isAllThere()) return nullptr;

  const SaveMark found = state.saved.Mark();
  if (state.saved.IsEmpty()) {
    const bool hadNothing = !last || last->Written == 0;
    const bool isFirstStart =
        wasMissing && hadNothing && !SaveFile::HasContent(CopyPath()) && !Damaged().Exist();
    return isFirstStart ? nullptr : AllLost;
  }
  // Without a mark whatever was written last may be gone together with it.
  const bool isNewest = last ? found.Written >= last->Written : found.Written == 0;
  if (isWhole && !isCopyNewer && isNewest) return nullptr;
  return wasMissing ? Missing : isWhole && !last ? Incomplete : PartLost;
}

// For a damaged file, or a disk that can't be written: goes on with the newest of all copies in memory, and
// in a new file if the disk takes one.
bool Rescue(FileFault fault, const std::string& reason, bool wasMissing) {
  StoreState& state = TheStore();
  const char* loss = GatherCopies(wasMissing);
  if (loss) state.saved.Settings.Put(Untold, loss);
  bool isWritten = BeginNewFile();
  state.isOpen = isWritten || !state.saved.IsEmpty();
  if (isWritten) {
    Log::Error(
        fmt::format("{} is damaged ({}): kept aside, a new one has what could be read", state.path, reason));
  } else {
    Log::Error(fmt::format("{} can't be written: {}", state.path, reason));
    Store::AddNotice(!state.isOpen ? NothingCanBeSaved : fault == FileFault::NoRoom ? NoRoom : Refused);
  }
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

  state.mark = std::make_unique<MarkFile>(state.path + ".mark");
  auto file = state.mark->IsInUse() ? nullptr : std::make_unique<SaveFile>(state.path);
  if (!file || file->Fault() == FileFault::InUse) {
    Log::Error(state.path + " is open in another process");
    AddNotice(InUse);
    return false;
  }
  for (const char* ending : {"", "-wal"}) {
    if (file->Fault() == FileFault::None || !IsLocked(state.path + ending)) continue;
    Log::Error(fmt::format("{}{} can't be read", state.path, ending));
    AddNotice(Unreadable);
    return false;
  }
  if (const std::string flaw = FindFlaw(*file); !flaw.empty()) {
    const FileFault fault = file->Fault();
    const bool wasMissing = file->IsNew();
    file.reset();
    std::error_code ignored;
    for (const char* ending : {"", "-wal"}) {
      if (wasMissing) fs::remove(state.path + ending, ignored);  // just made
    }
    if (!Rescue(fault, flaw, wasMissing)) return false;
  } else {
    state.file = std::move(file);
    state.isOpen = true;
    state.isCopied = state.saved.IsEmpty();
  }
  if (const std::string untold = GetText(Untold); !untold.empty()) AddNotice(untold);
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
  state.mark.reset();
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
  if (toDisk && state.file && state.file->HasMoved()) state.saved.ChangeAll();
  if (state.saved.HasChanged() || (state.file && state.file->IsLate())) {
    if (!WriteChanges()) {
      state.diskRefused = true;
      return false;
    }
    if (state.diskRefused) {
      Log::Info(fmt::format("{} is written again", state.path));
      ForgetRefusal();
    }
    state.diskRefused = false;
    state.isCopied = false;
  }

  if (!toDisk || !state.file) return true;
  bool isSafe = state.file->WaitForDisk();
  if (!state.isCopied) state.isCopied = WriteAnew(CopyPath());
  return isSafe;
}

void Store::Protect() {
  if constexpr (Page::IsHere) Page::ProtectFiles();
}

// Documents ------------------------------------------------------------------------------------------------

bool Store::Exists(std::string_view key) {
  return TheStore().saved.Documents.Find(key);
}

std::optional<std::string> Store::Read(std::string_view key) {
  const std::string* text = TheStore().saved.Documents.Find(key);
  return text ? std::optional(*text) : std::nullopt;
}

void Store::Write(std::string_view key, std::string text) {
  TheStore().saved.Documents.Put(key, std::move(text));
}
void Store::Remove(std::string_view key) {
  if (Exists(key)) Write(key, "");
}

std::optional<std::string> Store::ReplaceDamaged(std::string_view key) {
  std::optional<std::string> damaged = Read(key);
  if (!damaged) return std::nullopt;
  std::string next = *damaged;
  for (int number = 1; number <= DamagedFiles::MostKept; ++number) {
    const std::string name = fmt::format("{}.damaged-{}", key, number), earlier = Read(name).value_or("");
    Write(name, std::exchange(next, earlier));
    if (earlier.empty() || earlier == damaged) break;  // once, also if it comes again
  }
  AddNotice(PartLost);
  const SavedTables copy = ReadCopy();
  const std::string* older = copy.Documents.Find(key);
  if (!older || *older == *damaged) return std::nullopt;
  Write(key, *older);
  return *older;
}

// Settings -------------------------------------------------------------------------------------------------

std::string Store::GetText(std::string_view setting, std::string_view fallback) {
  const auto& texts = TheStore().saved.Settings.Texts;
  auto found = texts.find(setting);
  return found == texts.end() ? std::string(fallback) : found->second.Text;
}

void Store::SetText(std::string_view setting, std::string_view value) {
  const auto& texts = TheStore().saved.Settings.Texts;
  auto found = texts.find(setting);
  if (found == texts.end() || found->second.Text != value)
    TheStore().saved.Settings.Put(setting, std::string(value));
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
  // Whoever asks for the next notice has shown the last one.
  if (state.noticesTaken > 0 && state.notices[state.noticesTaken - 1] == GetText(Untold)) SetText(Untold, "");
  if (state.noticesTaken == state.notices.size()) return std::nullopt;
  return state.notices[state.noticesTaken++];
}

}  // namespace engine
