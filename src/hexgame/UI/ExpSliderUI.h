#pragma once

#include "frameworks/ui/ExpBar/ExpSlider.h"

namespace Tarnholm {

// Without a slider it takes the first below it.
class ExpSliderUI : public Orvo::UI::ExpSlider {
  COMPONENT(ExpSliderUI)
protected:
  void OnWake() override;
};

}  // namespace Tarnholm
