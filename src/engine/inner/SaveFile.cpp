#include "engine/inner/SaveFile.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <sqlite3.h>
#include <unistd.h>

#include <filesystem>

#include "engine/data/Assets.h"
#include "engine/inner/JsonValue.h"

namespace engine {

namespace fs = std::filesystem;

namespace {

constexpr int LockPatienceMilliseconds = 1500;  // a phone may still be ending the last run

constexpr const char* OpenSafely = R"(
  PRAGMA locking_mode = EXCLUSIVE;
  PRAGMA journal_mode = WAL;
  PRAGMA synchronous = NORMAL;
)";
// For a file that nobody reads before it is whole.
constexpr const char* OpenQuickly = "PRAGMA journal_mode = OFF; PRAGMA synchronous = OFF;";

constexpr const char* Tables = R"(
  CREATE TABLE IF NOT EXISTS documents (key TEXT PRIMARY KEY, text TEXT NOT NULL) WITHOUT ROWID;
  CREATE TABLE IF NOT EXISTS settings (key TEXT PRIMARY KEY, text TEXT NOT NULL) WITHOUT ROWID;
)";
// Whether the file will take and give what is asked of it.
constexpr const char* Try = R"(
  BEGIN IMMEDIATE;
  INSERT OR REPLACE INTO documents VALUES ('', '');
  INSERT OR REPLACE INTO settings VALUES ('', '');
  SELECT text FROM documents WHERE key = '';
  SELECT text FROM settings WHERE key = '';
  ROLLBACK;
)";

// One prepared statement.
class Statement {
public:
  Statement(sqlite3* file, const std::string& sql) {
    sqlite3_prepare_v2(file, sql.c_str(), -1, &_statement, nullptr);
  }
  ~Statement() { sqlite3_finalize(_statement); }
  Statement(const Statement&) = delete;
  Statement& operator=(const Statement&) = delete;

  // Answers SQLITE_ROW while there are rows, SQLITE_DONE at the end, else what went wrong.
  int Step() { return sqlite3_step(_statement); }
  void Bind(int index, std::string_view text) {
    sqlite3_bind_text64(_statement, index, text.data(), text.size(), SQLITE_STATIC, SQLITE_UTF8);
  }
  std::string Text(int column) {
    auto text = reinterpret_cast<const char*>(sqlite3_column_text(_statement, column));
    return text ? std::string(text, static_cast<std::size_t>(sqlite3_column_bytes(_statement, column))) : "";
  }
  void Reset() { sqlite3_reset(_statement); }

private:
  sqlite3_stmt* _statement = nullptr;
};

int ReadTable(sqlite3* file, const std::string& name, SavedTable& table) {
  Statement rows(file, "SELECT * FROM " + name);
  int result = 0;
  while ((result = rows.Step()) == SQLITE_ROW) table.Texts[rows.Text(0)] = rows.Text(1);
  return result;
}

int WriteTable(sqlite3* file, const std::string& name, const SavedTable& table, bool all) {
  Statement put(file, "INSERT OR REPLACE INTO " + name + " VALUES (?, ?)");
  Statement remove(file, "DELETE FROM " + name + " WHERE key = ?");
  int result = SQLITE_DONE;
  auto write = [&](const std::string& key, const std::string* text) {
    Statement& statement = text ? put : remove;
    statement.Bind(1, key);
    if (text) statement.Bind(2, *text);
    if (result == SQLITE_DONE) result = statement.Step();
    statement.Reset();
  };
  if (all) {
    for (const auto& [key, text] : table.Texts) write(key, &text);
  } else {
    for (const std::string& key : table.Changed) {
      auto found = table.Texts.find(key);
      write(key, found == table.Texts.end() ? nullptr : &found->second);
    }
  }
  return result;
}

// A damaged page ends any walk over the rows, so they are looked for from both ends, and each text by its
// key.
bool RescueTable(sqlite3* file, const std::string& name, SavedTable& table) {
  if (ReadTable(file, name, table) == SQLITE_DONE) return true;
  for (const char* order : {"ASC", "DESC"}) {
    Statement keys(file, fmt::format("SELECT key FROM {} ORDER BY key {}", name, order));
    while (keys.Step() == SQLITE_ROW) {
      std::string key = keys.Text(0);
      Statement row(file, "SELECT text FROM " + name + " WHERE key = ?");
      row.Bind(1, key);
      if (row.Step() == SQLITE_ROW) table.Texts[key] = row.Text(0);
    }
  }
  return false;
}

// Opens the file as one that never changes: no journal is looked for and none is made.
std::string Unchanging(const std::string& path) {
  std::string address = "file:";
  for (char c : path)
    address += c == '%' || c == '?' || c == '#' ? fmt::format("%{:02X}", c) : std::string(1, c);
  return address + "?immutable=1";
}

}  // namespace

// Tables ---------------------------------------------------------------------------------------------------

void SavedTable::Put(std::string_view key, std::string text) {
  std::string name(key);
  Texts[name] = std::move(text);
  Changed.insert(std::move(name));
}

void SavedTable::Remove(std::string_view key) {
  auto found = Texts.find(key);
  if (found == Texts.end()) return;
  Changed.insert(found->first);
  Texts.erase(found);
}

void SavedTable::AddMissing(const SavedTable& older) {
  for (const auto& [key, text] : older.Texts) {
    if (!Texts.contains(key)) Put(key, text);
  }
}

void SavedTables::AddMissing(const SavedTables& older) {
  Documents.AddMissing(older.Documents);
  Settings.AddMissing(older.Settings);
}

void SavedTables::ForgetChanges() {
  Documents.Changed.clear();
  Settings.Changed.clear();
}

// The file -------------------------------------------------------------------------------------------------

SaveFile::SaveFile(const std::string& path) : SaveFile(path, OpenSafely) {
  if (_fault != FileFault::None || !Check(sqlite3_exec(_file, Try, nullptr, nullptr, nullptr))) return;
  Statement check(_file, "PRAGMA integrity_check(1)");
  int result = check.Step();
  Check(result != SQLITE_ROW ? result : check.Text(0) == "ok" ? SQLITE_OK : SQLITE_CORRUPT);
}

SaveFile::SaveFile(const std::string& path, const char* way) : _path(path) {
  int result = sqlite3_open_v2(path.c_str(), &_file, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE, nullptr);
  sqlite3_busy_timeout(_file, LockPatienceMilliseconds);
  if (result == SQLITE_OK) result = sqlite3_exec(_file, way, nullptr, nullptr, nullptr);
  if (result == SQLITE_OK) result = sqlite3_exec(_file, Tables, nullptr, nullptr, nullptr);
  Check(result);
}

SaveFile::~SaveFile() {
  sqlite3_close(_file);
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
  return Check(ReadTable(_file, "documents", saved.Documents)) &&
         Check(ReadTable(_file, "settings", saved.Settings));
}

bool SaveFile::Write(const SavedTables& saved) {
  return Write(saved, false);
}

bool SaveFile::Write(const SavedTables& saved, bool all) {
  auto run = [&](const char* sql) { return sqlite3_exec(_file, sql, nullptr, nullptr, nullptr); };
  if (Check(run("BEGIN IMMEDIATE")) && Check(WriteTable(_file, "documents", saved.Documents, all)) &&
      Check(WriteTable(_file, "settings", saved.Settings, all)) && Check(run("COMMIT"))) {
    return true;
  }
  if (!sqlite3_get_autocommit(_file)) run("ROLLBACK");
  return false;
}

bool SaveFile::WaitForDisk() {
  return Check(sqlite3_wal_checkpoint_v2(_file, nullptr, SQLITE_CHECKPOINT_FULL, nullptr, nullptr));
}

bool SaveFile::Create(const std::string& path, const SavedTables& saved) {
  std::error_code ignored;
  for (const char* ending : {"", "-wal"}) fs::remove(path + ending, ignored);
  {
    SaveFile file(path, OpenQuickly);
    if (file._fault != FileFault::None || !file.Write(saved, true)) return false;
  }
  int written = open(path.c_str(), O_RDONLY);
  bool isOnDisk = written >= 0 && fsync(written) == 0;
  if (written >= 0) close(written);
  return isOnDisk;
}

bool SaveFile::Rescue(const std::string& path, SavedTables& saved) {
  std::string address = Unchanging(path), copy;
  std::error_code error;
  if (fs::exists(path + "-wal", error)) {
    // Its newest texts are in the journal, which only a file that may change takes in.
    copy = fmt::format("{}/rescue-{}", Assets::CacheFolder(), getpid());
    fs::copy_file(path, copy, fs::copy_options::overwrite_existing, error);
    if (!error) fs::copy_file(path + "-wal", copy + "-wal", fs::copy_options::overwrite_existing, error);
    if (!error) address = copy;
  }
  sqlite3* file = nullptr;
  bool isWhole =
      sqlite3_open_v2(address.c_str(), &file, SQLITE_OPEN_READWRITE | SQLITE_OPEN_URI, nullptr) == SQLITE_OK;
  isWhole &= RescueTable(file, "documents", saved.Documents);
  isWhole &= RescueTable(file, "settings", saved.Settings);
  sqlite3_close(file);
  // Damage within a long text goes unnoticed there. All documents are JSON.
  isWhole &= std::erase_if(saved.Documents.Texts,
                           [](const auto& document) { return !JsonValue::accept(document.second); }) == 0;
  for (const char* ending : {"", "-wal", "-shm"}) {
    if (!copy.empty()) fs::remove(copy + ending, error);
  }
  return isWhole;
}

}  // namespace engine
