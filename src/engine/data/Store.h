#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// What the game keeps on the device: documents and settings by key, in one file per game.
//
// Reading completes inside the call and sees every earlier write. Writes are in the file before the frame, a
// pause or a quit has ended, all of a frame or none. What can't be read is kept aside, never overwritten.
class Store {
public:
  // "quillora" opens <data folder>/quillora.save. A damaged file is renamed, logged, and a new one begun.
  // False, logged, if another process has it open or the folder can't be used. Until it is open everything
  // is kept in memory only.
  static bool Open(std::string_view game);
  static void Close();    // after a last write
  static void Abandon();  // as a killed process leaves it: without what no frame has written yet
  static bool IsOpen();
  static std::string Path();
  // Where `Open` looks for files; empty: in the user's data folder.
  static void SetFolder(std::string folder);

  static bool Exists(std::string_view key);
  static std::optional<std::string> Read(std::string_view key);
  static void Write(std::string_view key, std::string text);
  static void Remove(std::string_view key);
  // Copies an unreadable document to "<key>.damaged-<n>", so that a fresh one may take its place.
  static void KeepAside(std::string_view key);

  static int GetInt(std::string_view setting, int fallback = 0);
  static void SetInt(std::string_view setting, int value);
  static std::string GetText(std::string_view setting, std::string_view fallback = {});
  static void SetText(std::string_view setting, std::string_view value);

  // For the application: one transaction with all that has changed. False, logged, if the disk refuses: the
  // changes stay and are tried again. With `toDisk` it also outlives a loss of power.
  static bool Flush(bool toDisk = false);
};

}  // namespace engine
