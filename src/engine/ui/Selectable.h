#pragma once

#include "engine/ui/Graphic.h"

namespace engine {

// Base of what answers to taps. It reacts only while it and all groups above it are interactable.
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

}  // namespace engine
