/*
 * Passes the tutorial button's tap to the visible gameplay screen and then moves the step on. If
 * that screen isn't visible, nothing happens and the step stays where it is.
 */
#include "game/Runtime/UI/Gameplay/TutorialStepCraft.h"

#include "frameworks/ui/UIPopup/UIManager.h"
#include "game/Runtime/UI/Gameplay/VelmoraGameplayPopup.h"

namespace Quillora::Tutorial {

DESCRIBE(TutorialStepCraft) {
  FIELDS(_step);
  METHODS(OnBtnCraft);
}

void TutorialStepCraft::OnBtnCraft() {
  auto* screen = dynamic_cast<UI::VelmoraGameplayPopup*>(
      Orvo::UI::UIManager::GetVisiblePopup(PopupNameExtensions::ToConfigName(PopupName::VelmoraGameplay)));
  if (!screen) return;
  screen->OnBtnCraftClick();
  if (_step) _step->Next();
}

}  // namespace Quillora::Tutorial
