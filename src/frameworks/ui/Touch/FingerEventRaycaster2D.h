#pragma once

#include "engine/graphics/Camera.h"
#include "frameworks/ui/Touch/FingerEventSystem.h"
#include "frameworks/ui/Utils/SceneValueEvent.h"

namespace Orvo::UI {

using FingerEventCallback = SceneValueEvent<engine::Gesture&>;

// Makes the object with this collider hear of gestures on it.
class FingerEventObjectTrigger : public engine::Component {
  COMPONENT(FingerEventObjectTrigger)
public:
  FingerEventCallback onTap, onDoubleTap, onPan, onLongPress;
  FingerEventCallback onScale, onSwipe, onRotate;  // for others to raise
};

// Hands gestures to the things in the world that they are made on.
class FingerEventRaycaster2D : public engine::Component {
  COMPONENT(FingerEventRaycaster2D)
public:
  uint32_t IgnoreLayerMask = 0;  // a bit for each layer
  // A tap on empty space that the interface doesn't cover, in pixels.
  SceneValueEvent<engine::Vector2> TapNullEvent;
  // Whether a thing on the first layer wins over one on the second. None: the first that is found.
  std::function<bool(int layer1, int layer2)> IsHigherLayerFunc;

  // The next steps of a running pan go there.
  void SetDragSelected(FingerEventObjectTrigger* object) { _dragSelection = object; }

protected:
  virtual FingerEventObjectTrigger* Raycast(float screenX, float screenY) const;
  FingerEventObjectTrigger* Raycast(const engine::Gesture& gesture) const {
    return Raycast(gesture.Focus().x, gesture.Focus().y);
  }

  void OnEnable() override;
  void OnDisable() override;

  engine::Ref<engine::Camera> _cam;

private:
  void Tap(engine::Gesture& gesture);
  void DoubleTap(engine::Gesture& gesture);
  void LongPress(engine::Gesture& gesture);
  void Pan(engine::Gesture& gesture);

  engine::Ref<FingerEventSystem> _system;
  engine::Ref<FingerEventObjectTrigger> _dragSelection, _longPressSelection;
};

}  // namespace Orvo::UI
