#pragma once

#include "hexgame/UI/UIBattleEndPopup.h"

namespace Tarnholm {

// The end of a battle that was lost.
class UILosePopup : public UIBattleEndPopup {
  COMPONENT(UILosePopup)
public:
  void OnReplayClick();  // the same stage once more, at once

protected:
  void OnShowing() override;

private:
  engine::Ref<engine::SceneObject> _objStreak;  // what else was lost
};

}  // namespace Tarnholm
