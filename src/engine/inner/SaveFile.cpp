#include "engine/inner/SaveFile.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <sqlite3.h>
#include <unistd.h>

#include <filesystem>

#include "engine/inner/Page.h"

namespace engine {

namespace fs = std::filesystem;

namespace {

constexpr int LockPatienceMilliseconds = 1500;  // a phone may still be ending the last run

constexpr const char* OpenSafely = R"(
  PRAGMA locking_mode = EXCLUSIVE;
  PRAGMA journal_mode = WAL;
  PRAGMA synchronous = NORMAL;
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
// Whether we may write there, and find what we look for.
constexpr const char* Try = R"(
  BEGIN IMMEDIATE;
  SELECT text, written, sum FROM documents WHERE key = '';
  SELECT text, written, sum FROM settings WHERE key = '';
  ROLLBACK;
)";

int Run(sqlite3* file, const char* sql) {
  return sqlite3_exec(file, sql, nullptr, nullptr, nullptr);
}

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

std::string MarkPath(const std::string& path) {
  return path + ".mark";
}

// The third number shows that the other two are whole.
struct WrittenMark {
  SaveMark Mark;
  int64_t Check = 0;
  bool IsWhole() const { return Check == (Mark.Written ^ ~Mark.Total); }
};

std::optional<SaveMark> ReadMark(int file) {
  WrittenMark mark;
  if (file < 0 || pread(file, &mark, sizeof mark, 0) != sizeof mark || !mark.IsWhole()) return std::nullopt;
  return mark.Mark;
}

// In the head of a file SQLite leaves two numbers to us, on both sides of one that is 0 here.
struct LastWrite {
  static constexpr off_t Place = 60;
  uint32_t Low = 0, Zero = 0, High = 0;
};

}  // namespace

// The statements of every frame.
struct SaveFile::Statements {
  explicit Statements(sqlite3* file)
      : Begin(file, "BEGIN IMMEDIATE"),
        Commit(file, "COMMIT"),
        PutDocument(file, "INSERT OR REPLACE INTO documents VALUES (?, ?, ?, ?)"),
        PutSetting(file, "INSERT OR REPLACE INTO settings VALUES (?, ?, ?, ?)") {}
  Statement Begin, Commit, PutDocument, PutSetting;
};

SaveFile::SaveFile(const std::string& path) : SaveFile(path, Page::IsHere ? OpenInPage : OpenSafely) {
  if (_fault != FileFault::None) return;
  int tried = Run(_file, Try);
  for (const char* missing : {Tables, AddColumns}) {
    if (tried != SQLITE_ERROR) break;
    Run(_file, "ROLLBACK");
    if (Run(_file, missing) == SQLITE_OK) tried = Run(_file, Try);
  }
  if (!Check(tried)) return;
  Statement check(_file, "PRAGMA integrity_check(1)");
  int result = check.Step();
  if (!Check(result != SQLITE_ROW ? result : check.Text(0) == "ok" ? SQLITE_OK : SQLITE_CORRUPT)) return;
  _mark = open(MarkPath(path).c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644);
}

SaveFile::SaveFile(const std::string& path, const char* way) : _path(path) {
  if (!HasContent(path) && HasContent(path + "-wal")) {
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
  _statements.reset();
  sqlite3_close(_file);
  if (_mark >= 0) close(_mark);
}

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
  if (!ReadTables(_file, saved)) return Check(SQLITE_CORRUPT);
  const std::optional<SaveMark> last = ReadMark(_mark);
  const SaveMark found = saved.Mark();
  if (found == last || _mark < 0) return true;
  if (last ? found.Written > last->Written : found.Written == 0) {
    SetMark(saved);
    return true;
  }
  Check(SQLITE_CORRUPT);
  _reason = last ? "it lacks what was written last" : "nothing tells whether it is the newest";
  return false;
}

bool SaveFile::Write(const SavedTables& saved) {
  if (!Write(saved, false)) return false;
  SetMark(saved);
  return HandToPage(false);
}

bool SaveFile::Write(const SavedTables& saved, bool all) {
  if (!_file) return false;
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
  if (!sqlite3_get_autocommit(_file)) Run(_file, "ROLLBACK");
  return false;
}

void SaveFile::SetMark(const SavedTables& saved) {
  WrittenMark mark{saved.Mark()};
  mark.Check = mark.Mark.Written ^ ~mark.Mark.Total;
  // If it can't be written the last one stays, and a file may always be newer than its mark.
  if (_mark >= 0) [[maybe_unused]]
    auto size = pwrite(_mark, &mark, sizeof mark, 0);
}

bool SaveFile::HasContent(const std::string& path) {
  std::error_code error;
  const auto size = fs::file_size(path, error);
  return !error && size > 0;
}

std::optional<SaveMark> SaveFile::LastMark(const std::string& path) {
  int file = open(MarkPath(path).c_str(), O_RDONLY | O_CLOEXEC);
  std::optional<SaveMark> mark = ReadMark(file);
  if (file >= 0) close(file);
  return mark;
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
  return Check(sqlite3_wal_checkpoint_v2(_file, nullptr, SQLITE_CHECKPOINT_TRUNCATE, nullptr, nullptr));
}

bool SaveFile::Create(const std::string& path, const SavedTables& saved, bool isAlone) {
  std::error_code ignored;
  for (const char* ending : {"", "-wal"}) fs::remove(path + ending, ignored);
  {
    SaveFile file(path, OpenQuickly);
    if (file._fault != FileFault::None || !file.Check(Run(file._file, Tables)) || !file.Write(saved, true))
      return false;
  }
  const int64_t time = saved.Mark().Written;
  const LastWrite last{.Low = static_cast<uint32_t>(time), .High = static_cast<uint32_t>(time >> 32)};
  int written = open(path.c_str(), O_RDWR | O_CLOEXEC);
  bool isDone = written >= 0 && pwrite(written, &last, sizeof last, LastWrite::Place) == sizeof last;
  if (isAlone) isDone = isDone && fsync(written) == 0;
  if (written >= 0) close(written);
  return isDone;
}

}  // namespace engine
