#pragma once

#include "frameworks/ui/UIPopup/UIPopup.h"
#include "frameworks/ui/UITab/QDToggle.h"
#include "hexgame/UI/UIGamePlayPopup.h"

namespace Tarnholm {

// Sound on and off, and the way out of a battle, which stands still meanwhile.
class UIBattleSettingPopup : public Orvo::UI::UIPopup {
  COMPONENT(UIBattleSettingPopup)
public:
  struct Param {
    engine::Ref<UIGamePlayPopup> GamePlayPopup;  // closed when the player leaves
  };

  void OnBtnSoundClick();
  void OnBtnHomeClick();

protected:
  void OnShowing() override;
  void OnHidden() override;

private:
  void RefreshSound();
  void GiveUp();

  engine::Ref<Orvo::Utils::QDToggle> _stgSoundOn, _stgSoundOff;
};

}  // namespace Tarnholm
