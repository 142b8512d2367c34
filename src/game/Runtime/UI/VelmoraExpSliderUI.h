/*
 * Gives the ExpSlider a component type of its own, adding nothing.
 */
#pragma once

#include "frameworks/ui/ExpBar/ExpSlider.h"

namespace Quillora::UI {

class VelmoraExpSliderUI : public Orvo::UI::ExpSlider {
  COMPONENT(VelmoraExpSliderUI)
};

}  // namespace Quillora::UI
