#include "engine/data/Store.h"

#include <fmt/format.h>
#include <sqlite3.h>
#include <unistd.h>

#include <charconv>
#include <filesystem>
#include <map>

#include "engine/base/Log.h"
#include "engine/base/ProcessState.h"
#include "engine/data/Assets.h"

namespace engine {

namespace {

constexpr int LockPatienceMilliseconds = 1500;  // a phone may still be ending the last run

// Ends with a try whether the file will take and give what is asked of it.
constexpr const char* Setup = R"(
  PRAGMA locking_mode = EXCLUSIVE;
  PRAGMA journal_mode = WAL;
  PRAGMA synchronous = NORMAL;
  CREATE TABLE IF NOT EXISTS documents (key TEXT PRIMARY KEY, text TEXT NOT NULL) WITHOUT ROWID;
  CREATE TABLE IF NOT EXISTS settings (key TEXT PRIMARY KEY, text TEXT NOT NULL) WITHOUT ROWID;
  BEGIN IMMEDIATE;
  INSERT OR REPLACE INTO documents VALUES ('', '');
  INSERT OR REPLACE INTO settings VALUES ('', '');
  SELECT text FROM documents WHERE key = '';
  SELECT text FROM settings WHERE key = '';
  ROLLBACK;
)";

// Text by key, where a key without a text has been removed.
using Texts = std::map<std::string, std::optional<std::string>, std::less<>>;

// One prepared statement.
class Statement {
public:
  Statement(sqlite3* file, const char* sql) { sqlite3_prepare_v2(file, sql, -1, &_statement, nullptr); }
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

class SaveFile {
public:
  explicit SaveFile(const std::string& path) {
    int result = sqlite3_open_v2(path.c_str(), &_file, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE, nullptr);
    sqlite3_busy_timeout(_file, LockPatienceMilliseconds);
    if (result == SQLITE_OK) result = sqlite3_exec(_file, Setup, nullptr, nullptr, nullptr);
    if (result == SQLITE_OK) {
      Statement check(_file, "PRAGMA integrity_check(1)");
      result = check.Step();
      if (result == SQLITE_ROW) result = check.Text(0) == "ok" ? SQLITE_OK : SQLITE_CORRUPT;
    }
    Reason = result == SQLITE_BUSY ? "it is open in another process" : sqlite3_errstr(result);
    IsReady = result == SQLITE_OK;
    IsDamaged = result == SQLITE_CORRUPT || result == SQLITE_NOTADB || result == SQLITE_ERROR ||
                (result == SQLITE_READONLY && access(path.c_str(), W_OK) == 0);
  }
  ~SaveFile() { sqlite3_close(_file); }
  SaveFile(const SaveFile&) = delete;
  SaveFile& operator=(const SaveFile&) = delete;

  std::optional<std::string> Read(std::string_view key) {
    Statement read(_file, "SELECT text FROM documents WHERE key = ?");
    read.Bind(1, key);
    int result = read.Step();
    if (result == SQLITE_ROW) return read.Text(0);
    if (result != SQLITE_DONE)
      Log::Error(fmt::format("Saved \"{}\" can't be read: {}", key, sqlite3_errmsg(_file)));
    return std::nullopt;
  }

  Texts ReadSettings() {
    Texts settings;
    Statement read(_file, "SELECT key, text FROM settings");
    while (read.Step() == SQLITE_ROW) settings[read.Text(0)] = read.Text(1);
    return settings;
  }

  // All or nothing.
  bool Write(const Texts& documents, const Texts& settings) {
    bool written = Run("BEGIN IMMEDIATE") && Write("documents", documents) && Write("settings", settings) &&
                   Run("COMMIT");
    if (written) return true;
    Reason = sqlite3_errmsg(_file);
    if (!sqlite3_get_autocommit(_file)) Run("ROLLBACK");
    return false;
  }

  bool WaitForDisk() {
    return sqlite3_wal_checkpoint_v2(_file, nullptr, SQLITE_CHECKPOINT_FULL, nullptr, nullptr) == SQLITE_OK;
  }

  bool IsReady = false, IsDamaged = false;
  std::string Reason;  // of the last failure

private:
  bool Run(const char* sql) { return sqlite3_exec(_file, sql, nullptr, nullptr, nullptr) == SQLITE_OK; }

  bool Write(const char* table, const Texts& changes) {
    if (changes.empty()) return true;
    Statement put(_file, fmt::format("INSERT OR REPLACE INTO {} VALUES (?, ?)", table).c_str());
    Statement remove(_file, fmt::format("DELETE FROM {} WHERE key = ?", table).c_str());
    for (const auto& [key, text] : changes) {
      Statement& statement = text ? put : remove;
      statement.Bind(1, key);
      if (text) statement.Bind(2, *text);
      if (statement.Step() != SQLITE_DONE) return false;
      statement.Reset();
    }
    return true;
  }

  sqlite3* _file = nullptr;
};

std::unique_ptr<SaveFile> file;
std::string folder, path;
Texts settings;                           // all of them
Texts changedDocuments, changedSettings;  // since the last write
bool diskRefused = false;

// Together with its journal, which would else be played into the next file.
bool MoveAside(const std::string& damaged) {
  std::string target;
  std::error_code error;
  int number = 0;
  do {
    target = fmt::format("{}.damaged-{}", damaged, ++number);
  } while (std::filesystem::exists(target, error));
  std::filesystem::rename(damaged + "-wal", target + "-wal", error);
  std::filesystem::rename(damaged, target, error);
  return !error;
}

ProcessState forget(&Store::Close);

}  // namespace

bool Store::Open(std::string_view game) {
  Close();
  path = fmt::format("{}/{}.save", folder.empty() ? Assets::DataFolder() : folder, game);
  std::error_code ignored;
  std::filesystem::create_directories(std::filesystem::path(path).parent_path(), ignored);

  auto opened = std::make_unique<SaveFile>(path);
  if (opened->IsDamaged) {
    std::string reason = opened->Reason;
    opened.reset();
    if (MoveAside(path))
      Log::Error(fmt::format("{} is damaged ({}): kept aside, a new one begins", path, reason));
    opened = std::make_unique<SaveFile>(path);
  }
  if (!opened->IsReady) {
    Log::Error(fmt::format("{} can't be opened: {}", path, opened->Reason));
    return false;
  }
  file = std::move(opened);
  settings = file->ReadSettings();
  return true;
}

void Store::Close() {
  if (file) Flush();
  Abandon();
}

void Store::Abandon() {
  file.reset();
  settings.clear();
  changedDocuments.clear();
  changedSettings.clear();
  diskRefused = false;
}

bool Store::IsOpen() {
  return file != nullptr;
}
std::string Store::Path() {
  return path;
}
void Store::SetFolder(std::string newFolder) {
  folder = std::move(newFolder);
}

bool Store::Exists(std::string_view key) {
  return Read(key).has_value();
}

std::optional<std::string> Store::Read(std::string_view key) {
  auto changed = changedDocuments.find(key);
  if (changed != changedDocuments.end()) return changed->second;
  return file ? file->Read(key) : std::nullopt;
}

void Store::Write(std::string_view key, std::string text) {
  changedDocuments.insert_or_assign(std::string(key), std::move(text));
}
void Store::Remove(std::string_view key) {
  changedDocuments.insert_or_assign(std::string(key), std::nullopt);
}

void Store::KeepAside(std::string_view key) {
  std::optional<std::string> text = Read(key);
  if (!text) return;
  for (int number = 1;; ++number) {
    std::string copy = fmt::format("{}.damaged-{}", key, number);
    std::optional<std::string> earlier = Read(copy);
    if (earlier == text) return;  // from the last start
    if (!earlier) return Write(copy, std::move(*text));
  }
}

std::string Store::GetText(std::string_view setting, std::string_view fallback) {
  auto found = settings.find(setting);
  return found == settings.end() ? std::string(fallback) : *found->second;
}

void Store::SetText(std::string_view setting, std::string_view value) {
  std::string key(setting), text(value);
  if (settings[key] == text) return;
  settings[key] = changedSettings[key] = text;
}

int Store::GetInt(std::string_view setting, int fallback) {
  std::string text = GetText(setting);
  int value = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  return error == std::errc() && end == text.data() + text.size() ? value : fallback;
}

void Store::SetInt(std::string_view setting, int value) {
  SetText(setting, std::to_string(value));
}

bool Store::Flush(bool toDisk) {
  if (!file) return true;
  if (!changedDocuments.empty() || !changedSettings.empty()) {
    if (!file->Write(changedDocuments, changedSettings)) {
      if (!diskRefused) Log::Error(fmt::format("{} can't be written, trying again: {}", path, file->Reason));
      diskRefused = true;
      return false;
    }
    if (diskRefused) Log::Info(fmt::format("{} is written again", path));
    diskRefused = false;
    changedDocuments.clear();
    changedSettings.clear();
  }
  return !toDisk || file->WaitForDisk();
}

}  // namespace engine
