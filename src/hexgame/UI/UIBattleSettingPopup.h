#pragma once

#include "frameworks/ui/UIPopup/UIPopup.h"
#include "hexgame/UI/UIGamePlayPopup.h"

namespace Tarnholm {

// Sound on and off, and the way out of a battle, which stands still meanwhile.
class UIBattleSettingPopup : public Orvo::UI::UIPopup {
  COMPONENT(UIBattleSettingPopup)
public:
  struct Param {
    engine::Ref<UIGamePlayPopup> GamePlayPopup;  // closed when the player leaves
  };

  void OnBtnHomeClick();

protected:
  void OnShowing() override;
  void OnHidden() override;

private:
  void GiveUp();

  engine::Ref<engine::SceneObject> _objStreak;  // what giving up costs
};

}  // namespace Tarnholm
