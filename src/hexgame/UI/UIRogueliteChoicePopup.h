#pragma once

#include "engine/base/Event.h"
#include "frameworks/ui/UIPopup/UIPopup.h"

namespace Tarnholm {

// Offers three perks, of which the player takes one.
class UIRogueliteChoicePopup : public Orvo::UI::UIPopup {
  COMPONENT(UIRogueliteChoicePopup)
public:
  enum class Source { LevelUp, TowerDestroy };
  struct Param {
    Source ChoiceSource = Source::LevelUp;
  };

  static engine::Event<> OnPopupClosed;  // it is hidden again

protected:
  void OnHidden() override;
};

}  // namespace Tarnholm
