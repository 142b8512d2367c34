/*
 * Keeps the saved game in an SQLite file that one process holds, and helps to notice when that
 * file is damaged, taken away or behind its last write. After opening, Read brings the tables into
 * shape and checks them, and Write then stores what has changed in one transaction. Results of
 * SQLite go through Check, which sets the fault that callers ask for. The mark of the last write
 * lies in a small locked file of its own. Create writes a whole new file, and DamagedFiles moves
 * broken ones aside together with their journals.
 */
#include "engine/inner/SaveFile.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <sqlite3.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <chrono>
#include <filesystem>
#include <thread>
#include <utility>

#include "engine/inner/Page.h"

namespace engine {

namespace fs = std::filesystem;

namespace {

constexpr int LockPatienceMilliseconds = 1500;  // a phone may still be ending the last run

// The journal is emptied into the file after every 64 pages, each as large as a small saved game: one that
// had filled the disk couldn't be emptied any more.
constexpr const char* OpenSafely = R"(
  PRAGMA locking_mode = EXCLUSIVE;
  PRAGMA journal_mode = WAL;
  PRAGMA synchronous = NORMAL;
  PRAGMA wal_autocheckpoint = 64;
)";
// In memory, from where the page takes whole files.
constexpr const char* OpenInPage = "PRAGMA locking_mode = EXCLUSIVE; PRAGMA journal_mode = MEMORY;";
// For a file that nobody reads before it is whole.
constexpr const char* OpenQuickly =
    "PRAGMA locking_mode = EXCLUSIVE; PRAGMA journal_mode = OFF; PRAGMA synchronous = OFF;";

constexpr const char* Tables = R"(
  CREATE TABLE IF NOT EXISTS documents (key TEXT PRIMARY KEY, text TEXT NOT NULL,
                                        written INTEGER NOT NULL DEFAULT 0, sum INTEGER NOT NULL DEFAULT 0) WITHOUT ROWID;
  CREATE TABLE IF NOT EXISTS settings (key TEXT PRIMARY KEY, text TEXT NOT NULL,
                                       written INTEGER NOT NULL DEFAULT 0, sum INTEGER NOT NULL DEFAULT 0) WITHOUT ROWID;
)";
// For files of older versions, which have two columns.
constexpr const char* AddColumns = R"(
  BEGIN;
  ALTER TABLE documents ADD COLUMN written INTEGER NOT NULL DEFAULT 0;
  ALTER TABLE documents ADD COLUMN sum INTEGER NOT NULL DEFAULT 0;
  ALTER TABLE settings ADD COLUMN written INTEGER NOT NULL DEFAULT 0;
  ALTER TABLE settings ADD COLUMN sum INTEGER NOT NULL DEFAULT 0;
  COMMIT;
)";

int Run(sqlite3* file, const char* sql) {
  return sqlite3_exec(file, sql, nullptr, nullptr, nullptr);
}

// Gives SQLITE_DONE if all went in, also for an empty table, else the first error, after which no
// more rows are stepped. Unless `all` is set, each key in Changed must be in Texts, as the result
// of find isn't tested.
int PutAll(Statement& put, const SavedTable& table, bool all) {
  int result = SQLITE_DONE;
  auto write = [&](const std::string& key, const SavedText& text) {
    put.Bind(1, key);
    put.Bind(2, text.Text);
    put.Bind(3, text.Written);
    put.Bind(4, text.Sum);
    if (result == SQLITE_DONE) result = put.Step();
    put.Reset();
  };

  if (all) {
    for (const auto& [key, text] : table.Texts) write(key, text);
  } else {
    for (const std::string& key : table.Changed) write(key, table.Texts.find(key)->second);
  }
  return result;
}

// The third number shows that the other two are whole.
struct WrittenMark {
  SaveMark Mark;
  int64_t Check = 0;
  // The ~ makes a file of zeros fail: 0 ^ ~0 isn't 0, which is what its check would hold.
  int64_t Sum() const { return Mark.Written ^ ~Mark.Total; }
};

// In the head of a file SQLite leaves two numbers to us, on both sides of one that is 0 here.
struct LastWrite {
  static constexpr off_t Place = 60;
  uint32_t Low = 0, Zero = 0, High = 0;
};

}  // namespace

// The mark --------------------------------------------------------------------------------------------------

MarkFile::MarkFile(std::string path) : _path(std::move(path)) {
  Open(LockPatienceMilliseconds);
}
MarkFile::~MarkFile() {
  if (_file >= 0) close(_file);
}

void MarkFile::Open(int patience) {
  if (_file >= 0) close(_file);
  _file = open(_path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644);
  // If it can't be written it may at least be read. The lock for writing then fails for another
  // reason than a second process, so the file doesn't count as in use.
  if (_file < 0) _file = open(_path.c_str(), O_RDONLY | O_CLOEXEC);
  constexpr int Pause = 10;
  // Tries at least once, also with a patience of 0. With 1500 the tries are 10 milliseconds apart,
  // and after the last one the file stays open without the lock.
  for (int waited = 0; _file >= 0; waited += Pause) {
    struct flock lock{.l_type = F_WRLCK, .l_whence = SEEK_SET};
    _isInUse = fcntl(_file, F_SETLK, &lock) != 0 && (errno == EAGAIN || errno == EACCES);
    if (!_isInUse || waited >= patience) break;
    std::this_thread::sleep_for(std::chrono::milliseconds(Pause));
  }
}

std::optional<SaveMark> MarkFile::Read() const {
  WrittenMark mark;
  // A new, empty file is shorter than a mark, and a half-written mark has a wrong sum: both read
  // as none.
  const bool isRead = pread(_file, &mark, sizeof mark, 0) == sizeof mark && mark.Check == mark.Sum();
  return isRead ? std::optional(mark.Mark) : std::nullopt;
}

void MarkFile::Write(const SaveMark& mark) {
  WrittenMark written{mark};
  written.Check = written.Sum();
  // If it can't be written the last one stays, and a file may always be newer than its mark.
  [[maybe_unused]] const auto size = pwrite(_file, &written, sizeof written, 0);
}

// Compares the file under the path with the one held open, since a descriptor goes on working
// after its file was removed or replaced. Opening without patience keeps the caller from waiting
// here.
void MarkFile::Renew() {
  struct stat there{}, ours{};
  const bool isThere =
      stat(_path.c_str(), &there) == 0 && fstat(_file, &ours) == 0 && there.st_ino == ours.st_ino;
  const bool isWritable = (fcntl(_file, F_GETFL) & O_ACCMODE) == O_RDWR;
  if (!isThere || !isWritable || _isInUse) Open(0);
}

// The file --------------------------------------------------------------------------------------------------

// The statements of every frame.
struct SaveFile::Statements {
  explicit Statements(sqlite3* file)
      : Begin(file, "BEGIN IMMEDIATE"),
        Commit(file, "COMMIT"),
        PutDocument(file, "INSERT OR REPLACE INTO documents (key, text, written, sum) VALUES (?, ?, ?, ?)"),
        PutSetting(file, "INSERT OR REPLACE INTO settings (key, text, written, sum) VALUES (?, ?, ?, ?)") {}
  Statement Begin, Commit, PutDocument, PutSetting;
};

SaveFile::SaveFile(const std::string& path) : SaveFile(path, Page::IsHere ? OpenInPage : OpenSafely) {}

SaveFile::SaveFile(const std::string& path, const char* way) : _path(path) {
  const bool hasJournal = HasContent(path + "-wal");
  _isNew = !hasJournal && !HasContent(path);
  // Content in the journal alone means that the file itself is lost. _file stays null then, which
  // Write and HasMoved test for.
  if (hasJournal && !HasContent(path)) {
    Check(SQLITE_NOTADB);  // opened, it would throw away the journal that is left of it
    return;
  }
  int result = sqlite3_open_v2(path.c_str(), &_file, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE, nullptr);
  sqlite3_busy_timeout(_file, LockPatienceMilliseconds);
  // Nothing may be done to a file before all of it is known to be there.
  sqlite3_db_config(_file, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);
  if (result == SQLITE_OK) result = Run(_file, way);
  Check(result);
}

SaveFile::~SaveFile() {
  // Statements have to go first, as sqlite3_close refuses while one is left. With checkpoints at
  // closing turned off, the journal stays unless WaitForDisk has emptied it.
  _statements.reset();
  sqlite3_close(_file);
}

// Returns whether there was no fault, so that calls joined by && stop at the first that fails and
// keep its fault.
bool SaveFile::Check(int result) {
  _reason = sqlite3_errstr(result);
  switch (result) {
    case SQLITE_OK:
    case SQLITE_DONE:
      _fault = FileFault::None;
      break;
    case SQLITE_BUSY:
      _fault = FileFault::InUse;
      _reason = "it is open in another process";
      break;
    case SQLITE_CORRUPT:
    case SQLITE_NOTADB:
    case SQLITE_ERROR:
      _fault = FileFault::Damaged;
      break;
    case SQLITE_FULL:
      _fault = FileFault::NoRoom;
      break;
    case SQLITE_READONLY:  // which a damaged file may say of itself
      _fault = access(_path.c_str(), W_OK) == 0 ? FileFault::Damaged : FileFault::Refused;
      break;
    default:
      _fault = FileFault::Refused;
      break;
  }
  return _fault == FileFault::None;
}

bool SaveFile::Read(SavedTables& saved) {
  bool isRead = ReadTables(_file, saved);
  // A missing table or column gives SQLITE_ERROR; other failures are taken for damage. For a new
  // file Tables is enough. An older one keeps its tables as they are, fails once more and then
  // gets its columns.
  for (const char* missing : {Tables, AddColumns}) {
    if (isRead || sqlite3_errcode(_file) != SQLITE_ERROR) break;
    if (const int result = Run(_file, missing); result != SQLITE_OK) return Check(result);
    isRead = ReadTables(_file, saved);
  }
  if (!isRead) return Check(SQLITE_CORRUPT);
  Statement check(_file, "PRAGMA integrity_check(1)");
  const int result = check.Step();
  return Check(result != SQLITE_ROW    ? result
               : check.Text(0) == "ok" ? SQLITE_OK
                                       : SQLITE_CORRUPT) &&
         Check(Run(_file, "BEGIN IMMEDIATE; ROLLBACK"));  // whether we may write there
}

bool SaveFile::HasMoved() const {
  int hasMoved = 0;
  return !Page::IsHere && _file &&
         sqlite3_file_control(_file, nullptr, SQLITE_FCNTL_HAS_MOVED, &hasMoved) == SQLITE_OK &&
         hasMoved != 0;
}

bool SaveFile::IsLate() const {
  if constexpr (Page::IsHere) return Page::HasFailedToStore();
  return false;
}

bool SaveFile::Write(const SavedTables& saved) {
  // SQLite could go on writing into the removed file without an error, and all of it would be
  // lost. Check comes before the reason is set because it overwrites it.
  if (HasMoved()) {
    Check(SQLITE_CORRUPT);
    _reason = "it was taken away while the game runs";
    return false;
  }
  return Write(saved, false) && HandToPage(false);
}

bool SaveFile::Write(const SavedTables& saved, bool all) {
  if (!_file) return false;
  // Made only at the first write, because the statements name tables that Read or Create has to
  // make before.
  if (!_statements) _statements = std::make_unique<Statements>(_file);
  auto run = [](Statement& statement) {
    int result = statement.Step();
    statement.Reset();
    return result;
  };
  if (Check(run(_statements->Begin)) && Check(PutAll(_statements->PutDocument, saved.Documents, all)) &&
      Check(PutAll(_statements->PutSetting, saved.Settings, all)) && Check(run(_statements->Commit))) {
    return true;
  }
  // SQLite may have rolled back by itself, as it can on a full disk, and then nothing is left to
  // undo. The result doesn't go through Check, so that the first fault stays.
  if (!sqlite3_get_autocommit(_file)) Run(_file, "ROLLBACK");
  return false;
}

bool SaveFile::HasContent(const std::string& path) {
  std::error_code error;
  const auto size = fs::file_size(path, error);
  return !error && size > 0;
}

int64_t SaveFile::LastWriteIn(const std::string& path) {
  LastWrite last;
  int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
  const bool isRead = file >= 0 && pread(file, &last, sizeof last, LastWrite::Place) == sizeof last;
  if (file >= 0) close(file);
  return isRead ? static_cast<int64_t>(last.High) << 32 | last.Low : 0;
}

bool SaveFile::HandToPage(bool atOnce) {
  if constexpr (Page::IsHere) {
    const Page::Fault fault = Page::StoreFiles(atOnce);
    return Check(fault == Page::Fault::None     ? SQLITE_OK
                 : fault == Page::Fault::NoRoom ? SQLITE_FULL
                                                : SQLITE_IOERR);
  }
  return true;
}

bool SaveFile::WaitForDisk() {
  if constexpr (Page::IsHere) return HandToPage(true);
  // With synchronous NORMAL a commit may not have reached the disk yet. This syncs the journal,
  // carries it into the file and cuts it to nothing.
  return Check(sqlite3_wal_checkpoint_v2(_file, nullptr, SQLITE_CHECKPOINT_TRUNCATE, nullptr, nullptr));
}

bool SaveFile::Create(const std::string& path, const SavedTables& saved, bool isAlone) {
  std::error_code ignored;
  // An old journal has to go too, or SQLite might play it into the new file.
  for (const char* ending : {"", "-wal"}) fs::remove(path + ending, ignored);
  {
    // Without a journal a failure can leave a broken file behind, so it must not be used after
    // false. The block closes the connection before the head is changed by hand below.
    SaveFile file(path, OpenQuickly);
    if (file._fault != FileFault::None || !file.Check(Run(file._file, Tables)) || !file.Write(saved, true))
      return false;
  }
  const int64_t time = saved.Mark().Written;
  // Splits the number into halves that LastWriteIn joins again: 4294967298 gives Low 2 and High 1.
  const LastWrite last{.Low = static_cast<uint32_t>(time), .High = static_cast<uint32_t>(time >> 32)};
  int written = open(path.c_str(), O_RDWR | O_CLOEXEC);
  bool isDone = written >= 0 && pwrite(written, &last, sizeof last, LastWrite::Place) == sizeof last;
  // Covers what SQLite wrote as well, since it is the same file and OpenQuickly syncs nothing.
  if (isAlone) isDone = isDone && fsync(written) == 0;
  if (written >= 0) close(written);
  return isDone;
}

// Damaged ones ---------------------------------------------------------------------------------------------

std::string DamagedFiles::Path(int number) const {
  return fmt::format("{}.damaged-{}", _saved, number);
}

bool DamagedFiles::Exist() const {
  return SaveFile::HasContent(Path(1)) || SaveFile::HasContent(Path(1) + "-wal");
}

bool DamagedFiles::Remove() const {
  int removed = 0;
  std::error_code ignored;
  for (int number = 1; number <= MostKept; ++number) {
    for (const char* ending : {"-wal", ""}) removed += fs::remove(Path(number) + ending, ignored);
  }
  return removed > 0;
}

void DamagedFiles::Add() const {
  std::error_code error;
  // Without this a call with nothing to keep would push out the oldest one.
  if (!fs::exists(_saved, error) && !fs::exists(_saved + "-wal", error)) return;
  // From the oldest down, so that none is overwritten before it has moved: 3 goes, 2 becomes 3, 1
  // becomes 2, and the saved game becomes 1.
  for (int number = MostKept; number > 0; --number) {
    const std::string from = number == 1 ? _saved : Path(number - 1), to = Path(number);
    for (const char* ending : {"-wal", ""}) {
      // Removed even if `from` has no such file, or a kept game could get the journal of another.
      // The journal goes first, so that a stop in between leaves none without its game.
      fs::remove(to + ending, error);
      fs::rename(from + ending, to + ending, error);
    }
  }
}

}  // namespace engine
