/*
 * Derives a manager type that adds no behaviour to the inherited one.
 */
#pragma once

#include "frameworks/ui/FloatingText/FloatingTextManager.h"
#include "hexgame/UI/UIFloatingText.h"

namespace Tarnholm {

// The battle's own.
class UIFloatingTextManager : public Orvo::UI::FloatingTextManager {
  COMPONENT(UIFloatingTextManager)
};

}  // namespace Tarnholm
