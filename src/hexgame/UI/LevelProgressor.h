#pragma once

#include "frameworks/ui/ExpBar/LevelBar.h"

namespace Tarnholm {

// The level that the player reaches within one battle.
class LevelProgressor : public Orvo::UI::LevelBar {
  COMPONENT(LevelProgressor)
};

}  // namespace Tarnholm
