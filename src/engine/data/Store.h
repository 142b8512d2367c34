#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// What the game keeps on the device: documents and settings by key, in one file per game.
//
// All of it is in memory while the file is open, so reading costs nothing and can't fail. Writes are in the
// file before the frame, a pause or a quit has ended, all of a frame or none. Beside it lies an older copy,
// renewed at each pause and quit. Of a text that is in several files the newest whole one goes on.
class Store {
public:
  // "quillora" opens <data folder>/quillora.save. A damaged file is kept aside under another name.
  // False, with a notice, if another process has it open or nothing can be saved at all. Until it is open
  // everything is kept in memory only.
  static bool Open(std::string_view game);
  static void Close();    // after a last write
  static void Abandon();  // as a killed process leaves it: without what no frame has written yet
  // What happens in between is only tried: the file doesn't hear of it, and then all is as before.
  static void BeginTrial();
  static void EndTrial();
  static bool IsOpen();
  static std::string Path();

  static bool Exists(std::string_view key);
  static std::optional<std::string> Read(std::string_view key);
  static void Write(std::string_view key, std::string text);
  static void Remove(std::string_view key);
  // For a document whose text makes no sense: keeps it as "<key>.damaged-1", together with the two before it,
  // and answers that of the older copy.
  static std::optional<std::string> ReplaceDamaged(std::string_view key);

  static int GetInt(std::string_view setting, int fallback = 0);
  static void SetInt(std::string_view setting, int value);
  static std::string GetText(std::string_view setting, std::string_view fallback = {});
  static void SetText(std::string_view setting, std::string_view value);

  // Once the player has something to lose: a browser may clear it when it runs out of room, unless it was
  // asked not to. Some ask the player then.
  static void Protect();

  // What the player has to hear of his saved game, one sentence at a time: that the disk is full, or that
  // some of it was lost. The interface takes and shows them.
  static std::optional<std::string> TakeNotice();
  static void AddNotice(std::string sentence);  // once, however often it happens

  // For the application: one transaction with all that has changed. False, logged, if the disk refuses: the
  // changes stay and are tried again. With `toDisk` it also outlives a loss of power, and renews the older
  // copy.
  static bool Flush(bool toDisk = false);
};

}  // namespace engine
