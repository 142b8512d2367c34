#pragma once

#include "engine/scene/SceneEvent.h"
#include "engine/ui/Pointer.h"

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

}  // namespace Orvo::UI
