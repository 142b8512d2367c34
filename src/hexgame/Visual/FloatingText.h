#pragma once

#include <string>

#include "frameworks/ui/FloatingText/FloatingText.h"

namespace Tarnholm {

// A short text that rises over a point of the board: "+9". Without a battle nothing happens.
void ShowFloatingText(engine::Vector3 worldPosition, std::string text, Orvo::UI::FloatingTextLook look);

}  // namespace Tarnholm
