/*
 * Turns finger gestures into events and passes them to the things in the world beneath them. On
 * waking, the system creates a recognizer for each kind that is switched on and forwards its state
 * changes. While enabled, the raycaster listens to tap, two-finger tap, long press and pan, looks
 * for a trigger under the gesture's focus and raises that trigger's callback. Taps are told at
 * their end, while long press and pan remember their object between steps.
 */
#include "frameworks/ui/offered/FingerEvents.h"

#include <algorithm>

#include "engine/physics/Physics.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Pointer.h"

namespace Orvo::UI {

using namespace engine;

DESCRIBE(FingerEventSystem) {
  FIELDS(_uiLayer, _minimumLongPressSeconds, tap, doubleTap, pan, scale, longPress, swipe, rotate, showTouch);
}
DESCRIBE(FingerEventObjectTrigger) {
  FIELDS(onTap, onDoubleTap, onPan, onScale, onLongPress, onSwipe, onRotate);
}
DESCRIBE(FingerEventRaycaster2D) {
  FIELDS(_cam, _system, IgnoreLayerMask, TapNullEvent);
}

namespace {

constexpr int TopmostOrder = 32000;
constexpr float MarkSize = 90;

}  // namespace

// The handler keeps a reference to the event, so pass one of the system's own, which live as long
// as it does.
template <class Kind>
void FingerEventSystem::Watch(std::unique_ptr<Kind> gesture, GestureEvent& event) {
  gesture->AlsoOverUI = true;  // listeners decide themselves
  gesture->OnStateChanged.Add(this, [&event](Gesture& changed) { event(changed); });
  Gestures::Add(gesture.get());
  // The gesture was registered by raw pointer, so the system must keep it; after this move the
  // local pointer is empty.
  _gestures.push_back(std::move(gesture));
}

// The switches are read only here; changing one later adds or removes no gesture.
void FingerEventSystem::OnInstanceWake() {
  if (tap) Watch(std::make_unique<TapGesture>(), OnTap);
  if (doubleTap) {
    auto twoFingers = std::make_unique<TapGesture>();
    twoFingers->MinimumTouches = 2;
    Watch(std::move(twoFingers), OnDoubleTap);
  }
  if (pan) {
    auto early = std::make_unique<PanGesture>();
    early->ThresholdUnits = 0.05f;
    Watch(std::move(early), OnPan);
  }
  if (scale) Watch(std::make_unique<ScaleGesture>(), OnScale);
  if (longPress) {
    auto held = std::make_unique<LongPressGesture>();
    held->MinimumSeconds = _minimumLongPressSeconds;
    Watch(std::move(held), OnLongPress);
  }
  if (swipe) Watch(std::make_unique<SwipeGesture>(), OnSwipe);
  if (rotate) Watch(std::make_unique<RotateGesture>(), OnRotate);
}

bool FingerEventSystem::IsPointerOverUIObject() const {
  Vector2 pointer = Input::Touches().empty() ? Input::MousePosition() : Input::Touches()[0].Position;
  std::vector<SceneObject*> covering = Pointers::ObjectsAt(pointer);
  return std::any_of(covering.begin(), covering.end(),
                     [this](const SceneObject* object) { return object->Layer() == _uiLayer; });
}

void FingerEventSystem::OnUpdate() {
  if (showTouch) DrawTouches();
}

void FingerEventSystem::DrawTouches() {
  if (!_marks) {
    _marks = SceneObject::Create("Touches");
    _marks->AddComponent<Canvas>()->SetSortingOrder(TopmostOrder);
  }

  const std::vector<Touch>& touches = Input::Touches();
  // Marks are added but never removed, only hidden: after three fingers, a single one shows the
  // first mark and switches off the other two.
  while (_marks->ChildCount() < static_cast<int>(touches.size())) {
    auto* mark = SceneObject::Create("Touch", _marks)->AddComponent<Image>();
    mark->SetColor({1, 1, 1, 0.4f});
    // Else the marks would catch the pointer under the fingers.
    mark->SetRaycastTarget(false);
    mark->GetRect()->SetSizeDelta({MarkSize, MarkSize});
  }

  for (int i = 0; i < _marks->ChildCount(); ++i) {
    bool isDown = i < static_cast<int>(touches.size());
    _marks->Child(i)->SetActive(isDown);
    if (isDown) _marks->Child(i)->SetPosition(touches[static_cast<size_t>(i)].Position);
  }
}

void FingerEventRaycaster2D::OnEnable() {
  if (!_system) _system = FingerEventSystem::Instance();
  // Without a system it hears nothing until it is enabled again.
  if (!_system) return;
  _system->OnTap.Add(this, &FingerEventRaycaster2D::Tap);
  _system->OnDoubleTap.Add(this, &FingerEventRaycaster2D::DoubleTap);
  _system->OnLongPress.Add(this, &FingerEventRaycaster2D::LongPress);
  _system->OnPan.Add(this, &FingerEventRaycaster2D::Pan);
}

void FingerEventRaycaster2D::OnDisable() {
  if (!_system) return;
  _system->OnTap.Remove(this, &FingerEventRaycaster2D::Tap);
  _system->OnDoubleTap.Remove(this, &FingerEventRaycaster2D::DoubleTap);
  _system->OnLongPress.Remove(this, &FingerEventRaycaster2D::LongPress);
  _system->OnPan.Remove(this, &FingerEventRaycaster2D::Pan);
}

// Bits set in IgnoreLayerMask are left out: 1 << 5 skips layer 5. With a function that prefers
// higher numbers, triggers found on layers 3, 8 and 5 make 3 the best, then 8, and 8 stays.
FingerEventObjectTrigger* FingerEventRaycaster2D::Raycast(float screenX, float screenY) const {
  if (!_cam) return nullptr;
  FingerEventObjectTrigger* best = nullptr;
  for (Collider* hit :
       Physics::OverlapPoint(_cam->ScreenToWorld({screenX, screenY}).XY(), ~IgnoreLayerMask)) {
    auto* found = hit->GetComponent<FingerEventObjectTrigger>();
    if (!found) continue;
    if (!best || (IsHigherLayerFunc && IsHigherLayerFunc(found->Owner()->Layer(), best->Owner()->Layer()))) {
      best = found;
    }
  }
  return best;
}

void FingerEventRaycaster2D::Tap(Gesture& gesture) {
  if (gesture.State() != GestureState::Ended) return;
  // The interface is asked only when no trigger was hit, so a trigger hears of the tap even
  // beneath the interface.
  if (FingerEventObjectTrigger* hit = Raycast(gesture)) {
    hit->onTap(gesture);
  } else if (!_system->IsPointerOverUIObject()) {
    TapNullEvent(gesture.Focus());
  }
}

void FingerEventRaycaster2D::DoubleTap(Gesture& gesture) {
  if (gesture.State() != GestureState::Ended) return;
  if (FingerEventObjectTrigger* hit = Raycast(gesture)) hit->onDoubleTap(gesture);
}

void FingerEventRaycaster2D::LongPress(Gesture& gesture) {
  bool began = gesture.State() == GestureState::Began;
  if (!began && gesture.State() != GestureState::Ended) return;
  FingerEventObjectTrigger* hit = Raycast(gesture);
  // The end is told only if the finger is still over the object that was remembered.
  if (!hit || (!began && hit != _longPressSelection)) return;
  _longPressSelection = hit;
  hit->onLongPress(gesture);
}

void FingerEventRaycaster2D::Pan(Gesture& gesture) {
  // The object is looked up once, so a pan stays with it after the finger has left it.
  if (gesture.State() == GestureState::Began) _dragSelection = Raycast(gesture);
  bool isPan = gesture.State() == GestureState::Began || gesture.State() == GestureState::Executing ||
               gesture.State() == GestureState::Ended;
  if (isPan && _dragSelection) _dragSelection->onPan(gesture);
  if (gesture.State() == GestureState::Ended) _dragSelection = nullptr;
}

}  // namespace Orvo::UI
