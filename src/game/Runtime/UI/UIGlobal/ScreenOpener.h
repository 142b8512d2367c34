#pragma once

#include <any>
#include <string>

namespace Quillora {

// Opens screens from buttons. One that this version of the game doesn't have is no error: the player is told.
struct ScreenOpener {
  static void Show(const std::string& popupName, std::any param = {});
  // True, and an alert is shown, if there is no such screen.
  static bool TellIfMissing(const std::string& popupName);
};

}  // namespace Quillora
