#pragma once

#include "frameworks/ui/UIPopup/UIPopup.h"

namespace Quillora {

// Base of a tab's screen that has a cross: closing it leads back to the battle.
class TabScreen : public Orvo::UI::UIPopup {
  COMPONENT(TabScreen)
public:
  void OnCloseClick() override;
  bool OnBackClick() override;
};

}  // namespace Quillora
