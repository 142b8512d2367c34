/*
 * Opens a popup by name if its template exists, and otherwise shows an alert.
 */
#include "game/Runtime/UI/UIGlobal/ScreenOpener.h"

#include "engine/scene/Scenes.h"
#include "frameworks/ui/UIPopup/UIManager.h"

namespace Quillora {

using Orvo::UI::UIManager;

void ScreenOpener::Show(const std::string& popupName, std::any param) {
  // The manager is checked first, because TellIfMissing may need it for the alert.
  if (UIManager::Instance() && !TellIfMissing(popupName)) UIManager::ShowPopup(popupName, std::move(param));
}

bool ScreenOpener::TellIfMissing(const std::string& popupName) {
  // An empty name isn't reported as missing, so Show passes it on.
  if (popupName.empty() || engine::Templates::Exists(popupName)) return false;
  UIManager::ShowAlert("Coming soon!", Orvo::UI::AlertType::Normal);
  return true;
}

}  // namespace Quillora
