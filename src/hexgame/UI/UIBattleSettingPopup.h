#pragma once

#include "frameworks/ui/UIPopup/UIPopup.h"
#include "hexgame/UI/UIGamePlayPopup.h"

namespace Tarnholm {

// Sound on and off, and the way out of a battle.
class UIBattleSettingPopup : public Orvo::UI::UIPopup {
  COMPONENT(UIBattleSettingPopup)
public:
  struct Param {
    engine::Ref<UIGamePlayPopup> GamePlayPopup;  // closed when the player leaves
  };
};

}  // namespace Tarnholm
