#pragma once

#include <vector>

#include "engine/base/Event.h"
#include "frameworks/ui/UIPopup/UIPopup.h"

namespace Tarnholm {

class PopupStaggerScaleDynamic;
class UIRogueliteChoiceItem;
class UIRogueliteInventory;

// Offers three perks, of which the player takes one.
class UIRogueliteChoicePopup : public Orvo::UI::UIPopup {
  COMPONENT(UIRogueliteChoicePopup)
public:
  enum class Source { LevelUp, TowerDestroy };
  struct Param {
    Source ChoiceSource = Source::LevelUp;
  };

  static engine::Event<> OnPopupClosed;  // it is hidden again

  const std::vector<engine::Ref<UIRogueliteChoiceItem>>& Items() const { return _lstItems; }
  void Choose(UIRogueliteChoiceItem& item);

protected:
  void OnShowing() override;
  void OnHidden() override;

private:
  int SetupNewPerk();  // answers how many there are

  engine::Ref<UIRogueliteInventory> _uiInventory;
  std::vector<engine::Ref<UIRogueliteChoiceItem>> _lstItems;
  engine::Ref<PopupStaggerScaleDynamic> _popupStaggerScaleDynamic;

  bool _hasChosen = false;
  double _openSince = 0;
};

}  // namespace Tarnholm
