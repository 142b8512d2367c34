#pragma once

#include <string>
#include <vector>

#include "frameworks/ui/UIPopup/UIPopup.h"
#include "hexgame/PlayerData/TholmItemInfo.h"

namespace Sorvani::Utils {
class ListItemGenerator;
}

namespace Tarnholm {

class PopupStaggerScaleDynamic;

// The end of a battle: what the player got, and the way back to the menu.
class UIBattleEndPopup : public Orvo::UI::UIPopup {
  COMPONENT(UIBattleEndPopup)
public:
  struct Param {
    int Stage = 0;
    int RogueliteLevel = 0;
    std::vector<TholmItemInfo> Rewards;  // what was paid
    bool EndsStreak = false;
  };

  void OnCloseClick() override;

protected:
  void OnShowing() override;

private:
  void SetupReward();

  engine::Ref<Sorvani::Utils::ListItemGenerator> _lstItemGen;
  engine::Ref<PopupStaggerScaleDynamic> _popupStaggerScaleDynamic;
  std::string _sound;
};

}  // namespace Tarnholm
