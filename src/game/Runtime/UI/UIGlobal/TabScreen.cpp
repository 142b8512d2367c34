/*
 * Sends both the close button and the back action to the gameplay tab. Without a frame or main
 * menu to switch tabs, the screen closes like an ordinary popup.
 */
#include "game/Runtime/UI/UIGlobal/TabScreen.h"

#include "game/Runtime/UI/UIGlobal/VelmoraUIGlobal.h"

namespace Quillora {

DESCRIBE(TabScreen) {
  BASE(UIPopup);
}

void TabScreen::OnCloseClick() {
  VelmoraUIGlobal* frame = VelmoraUIGlobal::Instance();
  if (!frame || !frame->MainMenu()) return UIPopup::OnCloseClick();
  frame->MainMenu()->OnTabChange(TabBarState::MainGameplay);
}

bool TabScreen::OnBackClick() {
  OnCloseClick();
  return true;
}

}  // namespace Quillora
