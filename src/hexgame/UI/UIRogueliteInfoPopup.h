#pragma once

#include "frameworks/ui/UIPopup/UIPopup.h"
#include "hexgame/Battle/BuffManager.h"

namespace Tarnholm {

// A perk that the player has taken.
class UIRogueliteInfoPopup : public Orvo::UI::UIPopup {
  COMPONENT(UIRogueliteInfoPopup)
public:
  struct Param {
    PerkBuff Buff;
  };
};

}  // namespace Tarnholm
