#pragma once

#include <memory>

#include "engine/base/Event.h"
#include "engine/input/Gestures.h"
#include "frameworks/core/Utils/ManualSingletonMono.h"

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

}  // namespace Orvo::UI
