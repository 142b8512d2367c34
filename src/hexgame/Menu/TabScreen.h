#pragma once

#include "frameworks/ui/UIPopup/UIPopup.h"

namespace Tarnholm {

// Base of the tabs' screens from which the back key leads to the map.
class TabScreen : public Orvo::UI::UIPopup {
  COMPONENT(TabScreen)
public:
  bool OnBackClick() override;
};

}  // namespace Tarnholm
