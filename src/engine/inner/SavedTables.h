#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <string_view>

struct sqlite3;
struct sqlite3_stmt;

namespace engine {

// The number of the write that made it, mostly its time, tells which of two copies is newer, the sum whether
// it is whole. Texts from versions that had neither have 0 for both.
struct SavedText {
  std::string Text;
  int64_t Written = 0;
  int64_t Sum = 0;
};

struct SavedTable {
  std::map<std::string, SavedText, std::less<>> Texts;
  std::set<std::string, std::less<>> Changed;  // whose text in the file is still the old one

  // None for an empty text too. Removed texts are kept as empty ones: if they were gone, an older copy would
  // bring them back.
  const std::string* Find(std::string_view key) const;
  void Put(std::string_view key, std::string text);
  bool TakeNewer(const SavedTable& copy);
};

// What a saved game was like after one write.
struct SaveMark {
  int64_t Written = 0;
  int64_t Total = 0;
  bool operator==(const SaveMark&) const = default;
};

struct SavedTables {
  SavedTable Documents, Settings;

  bool IsEmpty() const { return Documents.Texts.empty() && Settings.Texts.empty(); }
  bool HasChanged() const { return !Documents.Changed.empty() || !Settings.Changed.empty(); }
  bool TakeNewer(const SavedTables& copy);  // false if there was nothing newer
  SaveMark Mark() const;
  void ChangeAll();
  void NumberChanges();  // as one more write
  void ForgetChanges();
};

// One prepared statement.
class Statement {
public:
  Statement(sqlite3* file, const std::string& sql);
  ~Statement();
  Statement(const Statement&) = delete;
  Statement& operator=(const Statement&) = delete;

  // Answers SQLITE_ROW while there are rows, SQLITE_DONE at the end, else what went wrong.
  int Step();
  void Reset();
  void Bind(int index, std::string_view text);
  void Bind(int index, int64_t number);
  std::string Text(int column);
  int64_t Number(int column);

private:
  sqlite3_stmt* _statement = nullptr;
};

// False if a text isn't whole, or can't be read.
bool ReadTables(sqlite3* file, SavedTables& saved);
// Takes what is whole and newer from all that a file and its journal still give, whatever is wrong with them,
// and leaves them as they are. False if that isn't all, or nothing.
bool RescueTables(const std::string& path, SavedTables& saved);

}  // namespace engine
