#pragma once

#include <map>
#include <set>
#include <string>

struct sqlite3;

namespace engine {

struct SavedTable {
  std::map<std::string, std::string, std::less<>> Texts;
  std::set<std::string, std::less<>> Changed;  // keys that the file has otherwise, or still has

  void Put(std::string_view key, std::string text);
  void Remove(std::string_view key);
  void AddMissing(const SavedTable& older);
};

struct SavedTables {
  SavedTable Documents, Settings;

  bool IsEmpty() const { return Documents.Texts.empty() && Settings.Texts.empty(); }
  bool HasChanged() const { return !Documents.Changed.empty() || !Settings.Changed.empty(); }
  void AddMissing(const SavedTables& older);
  void ForgetChanges();
};

enum class FileFault { None, InUse, Damaged, NoRoom, Refused };

// An SQLite file, open for this process alone.
class SaveFile {
public:
  explicit SaveFile(const std::string& path);
  ~SaveFile();
  SaveFile(const SaveFile&) = delete;
  SaveFile& operator=(const SaveFile&) = delete;

  FileFault Fault() const { return _fault; }  // of the last call
  const std::string& Reason() const { return _reason; }

  bool Read(SavedTables& saved);
  bool Write(const SavedTables& saved);  // what has changed: all or nothing
  bool WaitForDisk();

  // A new file with everything, changed or not.
  static bool Create(const std::string& path, const SavedTables& saved);
  // Reads what a file still gives, whatever is wrong with it, and leaves it as it is. False if that isn't
  // all.
  static bool Rescue(const std::string& path, SavedTables& saved);

private:
  SaveFile(const std::string& path, const char* way);
  bool Check(int result);
  bool Write(const SavedTables& saved, bool all);

  sqlite3* _file = nullptr;
  FileFault _fault = FileFault::None;
  std::string _path, _reason;
};

}  // namespace engine
