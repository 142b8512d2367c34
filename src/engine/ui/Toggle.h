#pragma once

#include "engine/base/Event.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Selectable.h"

namespace engine {

class ToggleGroup;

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

// At most one of its toggles is on. A tap on that one switches it off only where that is allowed.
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
