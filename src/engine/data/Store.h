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
// renewed at each pause and quit. If the file is damaged, each text is taken from the newest file that has it
// undamaged.
class Store {
public:
  // "quillora" opens <data folder>/quillora.save. A damaged file is kept aside under another name. False,
  // with a notice, if another process has it open or nothing can be saved at all. Before Open everything is
  // kept in memory only.
  static bool Open(std::string_view game);
  static void Close();    // after a last write
  static void Abandon();  // as if the process had been killed: what changed in this frame is lost
  // Between the two calls nothing is written to the file, and EndTrial undoes all changes.
  static void BeginTrial();
  static void EndTrial();
  static bool IsOpen();
  static std::string Path();

  static bool Exists(std::string_view key);
  static std::optional<std::string> Read(std::string_view key);
  static void Write(std::string_view key, std::string text);
  static void Remove(std::string_view key);
  // For a document that can't be read: keeps its text as "<key>.damaged-1", beside up to two earlier ones,
  // and returns the older copy's text.
  static std::optional<std::string> ReplaceDamaged(std::string_view key);

  static int GetInt(std::string_view setting, int fallback = 0);
  static void SetInt(std::string_view setting, int value);
  static std::string GetText(std::string_view setting, std::string_view fallback = {});
  static void SetText(std::string_view setting, std::string_view value);

  // Asks the browser never to clear the saved game when it runs out of room. Some browsers ask the player
  // first, so call it only once there is progress to lose.
  static void Protect();

  // What the player has to be told about the saved game, one sentence at a time: that the disk is full, or
  // that some progress was lost. The interface takes and shows them.
  static std::optional<std::string> TakeNotice();
  static void AddNotice(std::string sentence);  // the same sentence is kept only once

  // Called by the application: writes all changes in one transaction. False, logged, if the disk refuses; the
  // changes are tried again later. With `toDisk` it also survives a loss of power, and renews the older copy.
  static bool Flush(bool toDisk = false);
};

}  // namespace engine
