#include "engine/inner/SavedTables.h"

#include <fmt/format.h>
#include <sqlite3.h>

#include <algorithm>
#include <chrono>
#include <cstring>
#include <filesystem>
#include <functional>
#include <vector>

#include "engine/data/Assets.h"
#include "engine/inner/JsonValue.h"

namespace engine {

namespace {

int64_t SumOf(std::string_view key, const SavedText& text) {
  auto sum = static_cast<uint64_t>(text.Written);
  for (std::string_view rest : {key, std::string_view(text.Text)}) {
    sum += rest.size();
    while (!rest.empty()) {
      uint64_t word = 0;
      const size_t size = std::min(rest.size(), sizeof word);
      std::memcpy(&word, rest.data(), size);
      sum = (sum ^ word) * 0x9E3779B97F4A7C15;
      sum ^= sum >> 32;
      rest.remove_prefix(size);
    }
  }
  return static_cast<int64_t>(sum | 1);  // 0 is none
}

bool IsWhole(std::string_view key, const SavedText& text) {
  return text.Sum == SumOf(key, text) || (text.Sum == 0 && text.Written == 0 && !key.empty());
}

// The key is in the first column.
SavedText ReadText(Statement& row) {
  return {row.Text(1), row.Number(2), row.Number(3)};
}

// Rows ------------------------------------------------------------------------------------------------------

bool ReadTable(sqlite3* file, const std::string& name, SavedTable& table, const char* columns = "*") {
  Statement rows(file, fmt::format("SELECT {} FROM {}", columns, name));
  int result = 0;
  bool isWhole = true;
  while ((result = rows.Step()) == SQLITE_ROW) {
    std::string key = rows.Text(0);
    SavedText text = ReadText(rows);
    if (IsWhole(key, text)) {
      table.Texts[std::move(key)] = std::move(text);
    } else {
      isWhole = false;
    }
  }
  return isWhole && result == SQLITE_DONE;
}

// A damaged page ends any walk over the rows, so they are looked for from both ends, and each text by its
// key. Only afterwards: a text that can't be read would send the walk back to its row, for ever.
bool RescueTable(sqlite3* file, const std::string& name, SavedTable& table) {
  if (ReadTable(file, name, table)) return true;
  std::set<std::string> found;
  for (const char* order : {"ASC", "DESC"}) {
    Statement keys(file, fmt::format("SELECT key FROM {} ORDER BY key {}", name, order));
    while (keys.Step() == SQLITE_ROW) found.insert(keys.Text(0));
  }
  for (const std::string& key : found) {
    Statement row(file, "SELECT * FROM " + name + " WHERE key = ?");
    row.Bind(1, key);
    if (row.Step() != SQLITE_ROW) continue;
    SavedText text = ReadText(row);
    if (IsWhole(key, text)) table.Texts[key] = std::move(text);
  }
  return false;
}

// Pages -----------------------------------------------------------------------------------------------------

constexpr size_t PageSize = 4096;

uint32_t NumberAt(std::string_view bytes, size_t at) {
  uint32_t number = 0;
  for (size_t i = at; i < at + 4; ++i) number = number << 8 | static_cast<uint8_t>(bytes[i]);
  return number;
}

// A journal holds pages as they are after each write. Read here page by page, so that a damaged one costs
// nothing but itself.
class Journal {
public:
  explicit Journal(std::string content) : _content(std::move(content)) {
    const std::string_view all = _content;
    if (all.size() < Header + Frame) return;
    if (NumberAt(all, 8) == PageSize) Read(all.substr(16, SaltSize));
    // If the header is damaged, the first two frames that share a salt tell it. A damaged header may reach
    // into the first frame, so the search begins behind that.
    for (size_t at = Header + Frame; _pages.empty() && at + 2 * Frame <= all.size(); at += Frame) {
      if (SaltAt(at) == SaltAt(at + Frame)) Read(SaltAt(at));
    }
    if (_pages.empty()) Read(SaltAt(Header));
  }
  size_t WriteCount() const { return _ends.size(); }

  // Puts the pages of the first so many writes into those of the file.
  void PutInto(std::string& file, size_t writes) const {
    const size_t most = file.size() / PageSize + _pages.size();
    for (size_t i = 0; writes > 0 && i < _ends[writes - 1]; ++i) {
      const auto& [number, page] = _pages[i];
      if (number == 0 || number > most) continue;
      file.resize(std::max(file.size(), number * PageSize));
      file.replace((number - 1) * PageSize, PageSize, page);
    }
  }

private:
  static constexpr size_t Header = 32, SaltSize = 8, FrameHeader = 24, Frame = FrameHeader + PageSize;

  std::string_view SaltAt(size_t frame) const {
    return std::string_view(_content).substr(frame + 8, SaltSize);
  }
  // Pages of earlier runs may follow, with another salt.
  void Read(std::string_view salt) {
    for (size_t at = Header; at + Frame <= _content.size(); at += Frame) {
      if (SaltAt(at) != salt) continue;
      _pages.push_back(
          {NumberAt(_content, at), std::string_view(_content).substr(at + FrameHeader, PageSize)});
      if (NumberAt(_content, at + 4) > 0) _ends.push_back(_pages.size());
    }
  }

  std::string _content;
  std::vector<std::pair<uint32_t, std::string_view>> _pages;
  std::vector<size_t> _ends;  // of each write, in the pages
};

bool RescuePages(std::string pages, SavedTables& saved) {
  pages.resize(pages.size() / PageSize * PageSize);
  if (pages.empty()) return false;
  pages[18] = pages[19] = 1;  // it has no journal any more
  for (int i = 0; i < 4; ++i) pages[28 + i] = static_cast<char>(pages.size() / PageSize >> (24 - 8 * i));

  sqlite3* file = nullptr;
  auto bytes = reinterpret_cast<unsigned char*>(pages.data());
  const auto size = static_cast<sqlite3_int64>(pages.size());
  bool isWhole =
      sqlite3_open(":memory:", &file) == SQLITE_OK &&
      sqlite3_deserialize(file, "main", bytes, size, size, SQLITE_DESERIALIZE_READONLY) == SQLITE_OK;
  isWhole &= RescueTable(file, "documents", saved.Documents);
  isWhole &= RescueTable(file, "settings", saved.Settings);
  sqlite3_close(file);

  // Damage within a text of an older version goes unnoticed there. All documents are JSON.
  isWhole &= std::erase_if(saved.Documents.Texts, [](const auto& document) {
               return document.second.Sum == 0 && !JsonValue::accept(document.second.Text);
             }) == 0;
  return isWhole && !saved.IsEmpty();
}

}  // namespace

// Tables ---------------------------------------------------------------------------------------------------

const std::string* SavedTable::Find(std::string_view key) const {
  auto found = Texts.find(key);
  return found == Texts.end() || found->second.Text.empty() ? nullptr : &found->second.Text;
}

void SavedTable::Put(std::string_view key, std::string text) {
  std::string name(key);
  Texts[name].Text = std::move(text);
  Changed.insert(std::move(name));
}

bool SavedTable::TakeNewer(const SavedTable& copy) {
  bool isAny = false;
  for (const auto& [key, text] : copy.Texts) {
    auto [own, isNew] = Texts.try_emplace(key, text);
    if (!isNew && text.Written <= own->second.Written) continue;
    own->second = text;
    isAny = true;
  }
  return isAny;
}

bool SavedTables::TakeNewer(const SavedTables& copy) {
  bool isAny = Documents.TakeNewer(copy.Documents);
  return Settings.TakeNewer(copy.Settings) || isAny;
}

SaveMark SavedTables::Mark() const {
  SaveMark mark;
  uint64_t total = 0;
  for (const SavedTable* table : {&Documents, &Settings}) {
    for (const auto& [key, text] : table->Texts) {
      mark.Written = std::max(mark.Written, text.Written);
      total += static_cast<uint64_t>(text.Sum);
    }
  }
  mark.Total = static_cast<int64_t>(total);
  return mark;
}

void SavedTables::NumberChanges() {
  using namespace std::chrono;
  const int64_t now = duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
  const int64_t write = std::max(Mark().Written + 1, now);
  for (SavedTable* table : {&Documents, &Settings}) {
    for (const std::string& key : table->Changed) {
      SavedText& text = table->Texts[key];
      text.Written = write;
      text.Sum = SumOf(key, text);
    }
  }
}

void SavedTables::ChangeAll() {
  for (SavedTable* table : {&Documents, &Settings}) {
    for (const auto& [key, text] : table->Texts) table->Changed.insert(key);
  }
}

void SavedTables::ForgetChanges() {
  Documents.Changed.clear();
  Settings.Changed.clear();
}

// Statements -----------------------------------------------------------------------------------------------

Statement::Statement(sqlite3* file, const std::string& sql) {
  sqlite3_prepare_v2(file, sql.c_str(), -1, &_statement, nullptr);
}
Statement::~Statement() {
  sqlite3_finalize(_statement);
}
int Statement::Step() {
  return sqlite3_step(_statement);
}
void Statement::Reset() {
  sqlite3_reset(_statement);
}
void Statement::Bind(int index, std::string_view text) {
  sqlite3_bind_text64(_statement, index, text.data(), text.size(), SQLITE_STATIC, SQLITE_UTF8);
}
void Statement::Bind(int index, int64_t number) {
  sqlite3_bind_int64(_statement, index, number);
}
std::string Statement::Text(int column) {
  auto text = reinterpret_cast<const char*>(sqlite3_column_text(_statement, column));
  return text ? std::string(text, static_cast<size_t>(sqlite3_column_bytes(_statement, column))) : "";
}
int64_t Statement::Number(int column) {
  return sqlite3_column_int64(_statement, column);
}

// Reading --------------------------------------------------------------------------------------------------

bool ReadTables(sqlite3* file, SavedTables& saved) {
  constexpr const char* Columns = "key, text, written, sum";  // not only those of older versions
  return ReadTable(file, "documents", saved.Documents, Columns) &&
         ReadTable(file, "settings", saved.Settings, Columns);
}

bool RescueTables(const std::string& path, SavedTables& saved) {
  std::error_code ignored;
  const std::string target = std::filesystem::weakly_canonical(path, ignored).string();  // of a link
  const std::string file = ReadFile(path).value_or("");
  const Journal journal(ReadFile(target + "-wal").value_or(""));
  const size_t writes = journal.WriteCount();

  // A killed game may have been in the middle of the last write, and a file may be newer than what is left of
  // its journal.
  bool isWhole = false;
  for (size_t taken : std::set<size_t, std::greater<>>{writes, std::max<size_t>(writes, 1) - 1, 0}) {
    std::string pages = file;
    journal.PutInto(pages, taken);
    SavedTables found;
    isWhole |= RescuePages(std::move(pages), found) && taken == writes;
    saved.TakeNewer(found);
  }
  return isWhole;
}

}  // namespace engine
