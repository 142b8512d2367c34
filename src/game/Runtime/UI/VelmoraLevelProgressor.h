/*
 * Gives the LevelBar a component type of its own, adding nothing.
 */
#pragma once

#include "frameworks/ui/ExpBar/LevelBar.h"

namespace Quillora::UI {

class VelmoraLevelProgressor : public Orvo::UI::LevelBar {
  COMPONENT(VelmoraLevelProgressor)
};

}  // namespace Quillora::UI
