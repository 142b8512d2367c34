/*
 * Sends the back key on a tab's screen to the adventure tab; without the menu's frame, or during a
 * lesson's step, the base popup handles it.
 */
#include "hexgame/Menu/TabScreen.h"

#include "frameworks/ui/Tutorial/Basic/TutorialManager.h"
#include "hexgame/Menu/TabBarGlobalManager.h"

namespace Tarnholm {

DESCRIBE(TabScreen) {
  BASE(UIPopup);
}

bool TabScreen::OnBackClick() {
  const auto* lessons = Sorvani::Tutorial::TutorialManager::Instance();
  UITholmGlobal* frame = UITholmGlobal::Instance();
  if (!frame || (lessons && lessons->CurrentStep())) return UIPopup::OnBackClick();
  frame->MainMenu()->OnTabChange(TabBarState::Adventure);
  return true;
}

}  // namespace Tarnholm
