#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/inner/SavedTables.h"

namespace engine {

enum class FileFault { None, InUse, Damaged, NoRoom, Refused };

// An SQLite file, open for this process alone. Beside it lies the mark of its last write, so that a file that
// has lost some is known by it.
class SaveFile {
public:
  explicit SaveFile(const std::string& path);
  ~SaveFile();
  SaveFile(const SaveFile&) = delete;
  SaveFile& operator=(const SaveFile&) = delete;

  FileFault Fault() const { return _fault; }  // of the last call
  const std::string& Reason() const { return _reason; }

  bool Read(SavedTables& saved);         // damaged if anything isn't there any more
  bool Write(const SavedTables& saved);  // what has changed: all or nothing
  bool WaitForDisk();                    // and gives back the room of the journal
  void SetMark(const SavedTables& saved);

  // A new file with everything, changed or not. If it is to stand alone it has to reach the disk at once.
  static bool Create(const std::string& path, const SavedTables& saved, bool isAlone);
  static bool HasContent(const std::string& path);
  static std::optional<SaveMark> LastMark(const std::string& path);
  // The number of the last write in a file from Create, which isn't opened for it; 0 if it doesn't tell.
  static int64_t LastWriteIn(const std::string& path);

private:
  struct Statements;

  SaveFile(const std::string& path, const char* way);
  bool Check(int result);
  bool HandToPage(bool atOnce);  // where there is one
  bool Write(const SavedTables& saved, bool all);

  sqlite3* _file = nullptr;
  std::unique_ptr<Statements> _statements;
  int _mark = -1;
  FileFault _fault = FileFault::None;
  std::string _path, _reason;
};

}  // namespace engine
