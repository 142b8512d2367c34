#pragma once

#include "TDFramework/Units/UnitController.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/RectTransform.h"

namespace TD {

// What a joystick on the screen says: -1 to 1 each way.
class Joystick : public engine::Component {
  COMPONENT(Joystick)
public:
  virtual float Horizontal() const = 0;
  virtual float Vertical() const = 0;
};

// Moves its unit as the player pushes the joystick, inside bounds if it has any.
class JoystickController : public UnitController {
  COMPONENT(JoystickController)
public:
  TD::Joystick* Joystick() const { return _joystick; }
  void SetJoystick(TD::Joystick* joystick) { _joystick = joystick; }
  bool HasBound() const { return _hasBound; }
  void SetHasBound(bool hasBound) { _hasBound = hasBound; }
  engine::SceneObject* MinBound() const { return _minBound; }
  void SetMinBound(engine::SceneObject* corner) { _minBound = corner; }
  engine::SceneObject* MaxBound() const { return _maxBound; }
  void SetMaxBound(engine::SceneObject* corner) { _maxBound = corner; }
  float BoundAnchor() const { return _boundAnchor; }
  void SetBoundAnchor(float margin) { _boundAnchor = margin; }

  void UpdateDT(float dt) override;

private:
  engine::Ref<TD::Joystick> _joystick;
  float _minMoveThreshold = 0.1f;
  bool _hasBound = false;
  engine::Ref<engine::SceneObject> _minBound, _maxBound;
  float _boundAnchor = 0;  // margin inside the bounds
  engine::Vector2 _moveInput;
  bool _isMoving = false;
};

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
