#pragma once

#include "engine/base/Callback.h"
#include "engine/scene/SceneEvent.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Pointer.h"

// Buttons and toggles.

namespace engine {

class ToggleGroup;

// Base of controls that can be tapped. They react only while they and all canvas groups above are
// interactable.
class Selectable : public Component {
  COMPONENT(Selectable)
public:
  bool Interactable() const { return _interactable; }  // its own flag
  void SetInteractable(bool interactable);
  bool IsInteractable() const;  // with all groups above, and only while it is active
  Graphic* TargetGraphic() const;

protected:
  void OnEnable() override { ShowState(false); }
  void OnDisable() override { ShowState(false); }
  // Shows the state by tinting the target graphic, over its own colour.
  virtual void ShowState(bool pressed);

private:
  Ref<Graphic> _targetGraphic;  // none: the one on the same object
  Color _normalColor, _pressedColor, _disabledColor{0.78f, 0.78f, 0.78f, 1};
  bool _interactable = true;
};

class Button : public Selectable, public ClickListener, public PressListener {
  COMPONENT(Button)
public:
  SceneEvent OnClick;

  void OnPointerClick(const PointerEvent& event) override;
  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerUp(const PointerEvent& event) override;
};

class Toggle : public Selectable, public ClickListener {
  COMPONENT(Toggle)
public:
  engine::Event<bool> OnChanged;

  bool IsOn() const { return _isOn; }
  void SetOn(bool on, bool notify = true);
  void OnPointerClick(const PointerEvent& event) override;

protected:
  void OnEnable() override;
  void OnDisable() override;

private:
  friend class ToggleGroup;
  void Set(bool on, bool notify);

  Ref<Graphic> _checkmark;
  Ref<ToggleGroup> _group;
  bool _isOn = false;
};

// At most one of its toggles is on. A tap on that one switches it off only if the group allows that.
class ToggleGroup : public Component {
  COMPONENT(ToggleGroup)
public:
  bool AllowSwitchOff() const { return _allowSwitchOff; }
  Toggle* Current() const;

private:
  friend class Toggle;
  std::vector<Ref<Toggle>> _toggles;  // enabled ones
  bool _allowSwitchOff = false;
};

}  // namespace engine
