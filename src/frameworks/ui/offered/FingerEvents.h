#pragma once

#include <memory>

#include "engine/base/Callback.h"
#include "engine/graphics/Camera.h"
#include "engine/input/Gestures.h"
#include "frameworks/core/Utils/Singleton.h"
#include "frameworks/ui/UIHelpers.h"

// Gestures, told to whoever listens and to the objects under the finger.

namespace Orvo::UI {

// Watches the player's fingers for gestures and raises an event at every change of one. Which kinds it
// watches for is set in the scene, before it wakes.
class FingerEventSystem : public ManualSingletonMono<FingerEventSystem> {
  COMPONENT(FingerEventSystem)
public:
  using GestureEvent = engine::Event<engine::Gesture&>;
  // A double tap is one with two fingers.
  GestureEvent OnTap, OnDoubleTap, OnPan, OnScale, OnLongPress, OnSwipe, OnRotate;

  // Whether the interface covers the first finger, or the mouse.
  bool IsPointerOverUIObject() const;

protected:
  void OnInstanceWake() override;
  void OnUpdate() override;

private:
  friend class FingerEventRaycaster2D;

  template <class Kind>
  void Watch(std::unique_ptr<Kind> gesture, GestureEvent& event);
  void DrawTouches();

  int _uiLayer = 5;
  float _minimumLongPressSeconds = 0.3f;
  bool tap = true, doubleTap = false, pan = true, scale = true;
  bool longPress = false, swipe = false, rotate = false;
  bool showTouch = false;  // marks the fingers on the screen

  std::vector<std::unique_ptr<engine::Gesture>> _gestures;
  engine::Ref<engine::SceneObject> _marks;
};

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
