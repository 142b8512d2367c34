#pragma once

#include "engine/ui/Label.h"
#include "hexgame/PlayerData/PlayerDataManager.h"

namespace Tarnholm {

// A balance at the top of the menu.
class UITholmCurrencyBar : public engine::Component {
  COMPONENT(UITholmCurrencyBar)
protected:
  void OnEnable() override;
  void OnDisable() override;

private:
  void Show(double oldValue, double newValue);

  CurrencyName _currency = CurrencyName::Coin;
  engine::Ref<engine::Label> _txtValue;
};

}  // namespace Tarnholm
