#pragma once

#include <memory>
#include <optional>
#include <string>
#include <utility>

#include "engine/inner/SavedTables.h"

namespace engine {

enum class FileFault { None, InUse, Damaged, NoRoom, Refused };

// The mark of the last write lies beside the saved game. It shows if a file has lost its latest writes. The
// running game keeps it locked, also while it replaces a damaged file.
class MarkFile {
public:
  explicit MarkFile(std::string path);
  ~MarkFile();
  MarkFile(const MarkFile&) = delete;
  MarkFile& operator=(const MarkFile&) = delete;

  bool IsOpen() const { return _file >= 0; }
  bool IsInUse() const { return _isInUse; }  // by another process
  std::optional<SaveMark> Read() const;
  void Write(const SaveMark& mark);
  void Renew();  // if somebody has taken it away, or the disk was closed before

private:
  void Open(int patience);  // milliseconds

  std::string _path;
  int _file = -1;
  bool _isInUse = false;
};

// An SQLite file, open for this process alone.
class SaveFile {
public:
  explicit SaveFile(const std::string& path);
  ~SaveFile();
  SaveFile(const SaveFile&) = delete;
  SaveFile& operator=(const SaveFile&) = delete;

  FileFault Fault() const { return _fault; }  // of the last call
  const std::string& Reason() const { return _reason; }

  bool IsNew() const { return _isNew; }  // nothing was there
  bool Read(SavedTables& saved);         // damaged if anything can't be read
  bool Write(const SavedTables& saved);  // what has changed: all or nothing
  bool WaitForDisk();                    // and gives back the room of the journal
  bool HasMoved() const;                 // or was removed, by whoever tidies up there
  bool IsLate() const;                   // a page couldn't store what was written

  // A new file with everything, changed or not. If it is to stand alone it has to reach the disk at once.
  static bool Create(const std::string& path, const SavedTables& saved, bool isAlone);
  static bool HasContent(const std::string& path);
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
  bool _isNew = false;
  FileFault _fault = FileFault::None;
  std::string _path, _reason;
};

// Saved games that were damaged are kept beside the new one, as the last resort.
class DamagedFiles {
public:
  static constexpr int MostKept = 3;

  explicit DamagedFiles(std::string saved) : _saved(std::move(saved)) {}
  std::string Path(int number) const;  // the latest is 1
  bool Exist() const;
  bool Remove() const;  // whether there were any
  // The saved game, together with its journal, which would else be played into the next one.
  void Add() const;

private:
  std::string _saved;
};

}  // namespace engine
