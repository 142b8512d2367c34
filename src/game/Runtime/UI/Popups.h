#pragma once

#include <any>

#include "frameworks/ui/UIPopup/UIPopup.h"
#include "game/Runtime/Data/VelmoraDefine.h"

// The game's popups by their names. None is a popup that a scene leaves out: nothing happens then.

namespace Quillora::UI {

void ShowPopup(PopupName name, std::any param = {});
// For the buttons of a screen: not while another one is about to cover them, or the two would lie on top of
// each other.
void OpenFromScreen(PopupName name, std::any param = {});
// Once it has fully appeared.
Orvo::UI::UIPopup* FindVisiblePopup(PopupName name);
// Whatever it is doing, if it was ever shown.
Orvo::UI::UIPopup* FindPopup(PopupName name);

}  // namespace Quillora::UI
