#pragma once

#include "frameworks/ui/UITab/QDToggle.h"

namespace Orvo::UI {

// Turns music and sounds off and on, and shows which holds.
class UISoundButton : public engine::Component {
  COMPONENT(UISoundButton)
public:
  void OnBtnSoundClick();

protected:
  void OnEnable() override { RefreshSound(); }

private:
  void RefreshSound();

  engine::Ref<Utils::QDToggle> _stgSoundOn, _stgSoundOff;
};

}  // namespace Orvo::UI
