#pragma once

#include "engine/ui/Selectable.h"
#include "engine/ui/Toggle.h"
#include "frameworks/ui/Utils/SceneValueEvent.h"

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
