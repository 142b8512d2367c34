#pragma once

#include "engine/scene/SceneEvent.h"
#include "engine/ui/Button.h"
#include "frameworks/ui/UIButton/UIQDTab.h"
#include "frameworks/ui/UIHelpers.h"

// Buttons for one purpose.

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

namespace Sorvani::UI {

// A button that switches a toggle.
class UIToggleButton : public engine::Component {
  COMPONENT(UIToggleButton)
public:
  Orvo::UI::SceneValueEvent<bool>& OnClickChange() { return _onClickChangeEvent; }  // with the new value

  void OnButtonClick();
  bool Interaction() const { return _interaction; }
  void SetInteraction(bool interaction) { _interaction = interaction; }
  bool Value() const { return _toggle && _toggle->IsOn(); }
  void SetValue(bool value);  // only the toggle's own listeners hear of it

private:
  engine::Ref<engine::Toggle> _toggle;
  Orvo::UI::SceneValueEvent<bool> _onClickChangeEvent;
  bool _interaction = true;
};

}  // namespace Sorvani::UI
