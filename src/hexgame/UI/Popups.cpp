/*
 * Shows, finds and hides popups by their enum names, all through the UI manager. ShowPopup turns
 * exceptions into a log entry and false.
 */
#include "hexgame/UI/Popups.h"

#include <exception>

#include "engine/base/Log.h"
#include "frameworks/ui/UIPopup/UIManager.h"

namespace Tarnholm {

using Orvo::UI::UIManager;

bool ShowPopup(PopupName name, std::any param) {
  if (!UIManager::IsInstanceValid()) return false;
  try {
    UIManager::ShowPopup(engine::EnumName(name), std::move(param));
    return true;
  } catch (const std::exception&) {
    engine::Log::Error("Cannot get or create popup " + engine::EnumName(name));
    return false;
  }
}

Orvo::UI::UIPopup* FindPopup(PopupName name) {
  const UIManager* ui = UIManager::Instance();
  // Without a manager the answer is null, which PutAway takes as nothing to hide.
  return ui ? ui->GetPopup(engine::EnumName(name)) : nullptr;
}

void PutAway(PopupName name) {
  if (Orvo::UI::UIPopup* popup = FindPopup(name)) popup->HideNow();
}

}  // namespace Tarnholm
