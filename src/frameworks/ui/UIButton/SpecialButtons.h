#pragma once

#include "engine/scene/SceneEvent.h"
#include "engine/ui/Button.h"
#include "engine/ui/Pointer.h"
#include "frameworks/ui/UIButton/UIQDTab.h"
#include "frameworks/ui/UIHelpers.h"

// Buttons for one purpose.

namespace Orvo::UI {

// Tells once when a pointer has been held on its element for a while. Counts game time.
class UILongPressEventTrigger : public engine::Component,
                                public engine::PressListener,
                                public engine::HoverListener {
  COMPONENT(UILongPressEventTrigger)
public:
  float durationThreshold = 1;
  engine::SceneEvent onLongPress;

  void OnPointerDown(const engine::PointerEvent& event) override;
  void OnPointerUp(const engine::PointerEvent&) override { _isPointerDown = false; }
  void OnPointerEnter(const engine::PointerEvent&) override {}
  void OnPointerExit(const engine::PointerEvent&) override { _isPointerDown = false; }

protected:
  void OnUpdate() override;
  void OnDisable() override { _isPointerDown = false; }

private:
  bool _isPointerDown = false;  // and not told yet
  double _timePressStarted = 0;
};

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

// Locks and unlocks several controls at once.
class UIListSelectedInteraction : public engine::Component {
  COMPONENT(UIListSelectedInteraction)
public:
  bool Interactable() const { return _interactable; }
  void SetInteractable(bool interactable);
  // It stays as it is until the next change.
  void AddSelectable(engine::Selectable* selectable) { _lstUISelectable.emplace_back(selectable); }
  void RemoveSelectable(engine::Selectable* selectable);

private:
  std::vector<engine::Ref<engine::Selectable>> _lstUISelectable;
  bool _interactable = true;
};

}  // namespace Sorvani::UI
