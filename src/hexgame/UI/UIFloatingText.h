#pragma once

#include "frameworks/ui/FloatingText/FloatingText.h"

namespace Tarnholm {

using Orvo::UI::FloatingTextLook;

// What a building says above its place on the board: gold earned, a cool-down, a bonus.
class UIFloatingText : public Orvo::UI::FloatingText {
  COMPONENT(UIFloatingText)
};

}  // namespace Tarnholm
