#pragma once

#include "TDFramework/Controllers/JoystickController.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/RectTransform.h"

namespace TD {

// A joystick to touch: its handle follows the finger as far as the edge and springs back when it lets go.
class ScreenJoystick : public Joystick, public engine::PressListener, public engine::DragListener {
  COMPONENT(ScreenJoystick)
public:
  float Horizontal() const override { return _push.x; }
  float Vertical() const override { return _push.y; }

  void OnPointerDown(const engine::PointerEvent& event) override { Follow(event); }
  void OnPointerUp(const engine::PointerEvent&) override { Push({}); }
  void OnBeginDrag(const engine::PointerEvent&) override {}
  void OnDrag(const engine::PointerEvent& event) override { Follow(event); }
  void OnEndDrag(const engine::PointerEvent&) override { Push({}); }

protected:
  void OnDisable() override { Push({}); }

private:
  void Follow(const engine::PointerEvent& event);
  void Push(engine::Vector2 push);

  engine::Ref<engine::RectTransform> _handle;
  engine::Vector2 _push;  // 1 long at most
};

}  // namespace TD
