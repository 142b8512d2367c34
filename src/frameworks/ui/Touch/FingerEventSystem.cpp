/*
 * Creates a recognizer for each kind of gesture that is switched on and forwards its state changes
 * to the matching public event. Listeners get every state and pick out the ones they want. The
 * switches for the kinds are read once, in OnInstanceWake, so changing one later neither adds nor
 * removes a recognizer. It also tells whether the interface lies under the pointer, and can mark
 * the touches on the screen.
 */
#include "frameworks/ui/Touch/FingerEventSystem.h"

#include <algorithm>

#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Pointer.h"

namespace Orvo::UI {

using namespace engine;

namespace {
constexpr int TopmostOrder = 32000;
constexpr float MarkSize = 90;
}  // namespace

DESCRIBE(FingerEventSystem) {
  FIELDS(_uiLayer, _minimumLongPressSeconds, tap, doubleTap, pan, scale, longPress, swipe, rotate, showTouch);
}

template <class Kind>
void FingerEventSystem::Watch(std::unique_ptr<Kind> gesture, GestureEvent& event) {
  gesture->AlsoOverUI = true;  // listeners decide themselves
  gesture->OnStateChanged.Add(this, [&event](Gesture& changed) { event(changed); });
  Gestures::Add(gesture.get());
  _gestures.push_back(std::move(gesture));
}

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
  // Objects on other layers don't count: with _uiLayer at 5, only something on layer 5 under the
  // pointer makes this true.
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
  // Marks are added when there are more touches than marks and are then reused. After three
  // fingers there are three; with one finger left, the loop below turns the other two off.
  while (_marks->ChildCount() < static_cast<int>(touches.size())) {
    auto* mark = SceneObject::Create("Touch", _marks)->AddComponent<Image>();
    mark->SetColor({1, 1, 1, 0.4f});
    // A mark lies right under the finger, so it must not be a target that takes the touch itself.
    mark->SetRaycastTarget(false);
    mark->GetRect()->SetSizeDelta({MarkSize, MarkSize});
  }
  for (int i = 0; i < _marks->ChildCount(); ++i) {
    bool isDown = i < static_cast<int>(touches.size());
    _marks->Child(i)->SetActive(isDown);
    if (isDown) _marks->Child(i)->SetPosition(touches[static_cast<size_t>(i)].Position);
  }
}

}  // namespace Orvo::UI
