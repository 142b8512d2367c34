#include "hexgame/UI/UILosePopup.h"

#include "frameworks/ui/SceneManager/Transition.h"

namespace Tarnholm {

DESCRIBE(UILosePopup) {
  BASE(UIBattleEndPopup);
  METHODS(OnReplayClick);
}

void UILosePopup::OnReplayClick() {
  Orvo::UI::Transition::Load("scene_gameplay");
}

}  // namespace Tarnholm
