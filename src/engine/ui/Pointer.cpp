/*
 * Turns touches, the mouse and scrolling into events for listeners in the UI. Each frame
 * Pointers::Update drops finished fingers, looks whether the spot of the last press has changed,
 * and takes each touch through Follow: first move and hover, then press, or drag and release.
 * Between frames a Finger remembers whom it hovers, presses and may drag, as Refs, because
 * listeners can destroy objects. Last is shared by all fingers and lets Press refuse a tap that
 * comes too soon on something new.
 */
#include "engine/ui/Pointer.h"

#include <algorithm>

#include "engine/app/Device.h"
#include "engine/base/Callback.h"
#include "engine/base/ProcessState.h"
#include "engine/graphics/Camera.h"
#include "engine/input/Input.h"
#include "engine/time/Time.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"

namespace engine {

namespace {

constexpr float DragInches = 0.05f, LeastDragPixels = 5;
constexpr float SameSpotInches = 0.25f;
constexpr double SecondsWatched = 1;  // what a tap changes there

// One finger, or the mouse, on its way over the screen.
struct Finger {
  PointerEvent Event;
  // MayClick lasts from the press until a drag begins; moving back to the start doesn't restore
  // it.
  bool IsDown = false, IsDragging = false, MayClick = false;
  // Those whose listeners hear of it.
  Ref<SceneObject> Hovered, Pressed, Clicked, Dragged;
  bool IsGone = false;  // forgotten at the next frame's beginning
};

std::vector<Finger>& Fingers() {
  static auto& fingers = *new std::vector<Finger>;
  return fingers;
}

// The last press, and whether something else has appeared on its spot since. A quick second tap begins before
// the player has seen what the first one did, so it never counts for what that has uncovered.
struct LastPress {
  Vector2 Position;
  // OnTop is the click listener last seen on the spot. It starts out as the one that was pressed.
  Ref<SceneObject> Clicked, OnTop;
  // 0 while there is no press to compare with, as after Reset or once a drag has begun.
  double Time = 0;
  double RepeatedAt = 0;  // by the latest hasty tap there
  double ChangedAt = 0;   // 0: not at all
} Last;

const ProcessState forgetPointer(&Pointers::Reset);

// Starts with the object itself. Disabled components don't count, so the event goes on to a
// parent.
template <class Listener>
SceneObject* NearestListener(SceneObject* from) {
  for (; from; from = from->Parent()) {
    for (Component* component : from->Components()) {
      if (component->IsActiveAndEnabled() && dynamic_cast<Listener*>(component)) return from;
    }
  }
  return nullptr;
}

// True if one of them answers so.
template <class Listener, class Answer>
bool Tell(const Ref<SceneObject>& object, Answer (Listener::*hear)(const PointerEvent&),
          const PointerEvent& event) {
  if (!object) return false;

  // Listeners may do anything to the object and each other.
  std::vector<Ref<Component>> components(object->Components().begin(), object->Components().end());
  // One copy for all of them, so that nothing a listener sets off can change the event between two
  // calls.
  PointerEvent copy = event;
  bool answer = false;
  for (const Ref<Component>& entry : components) {
    Component* component = entry.Get();
    if (!component || !component->IsActiveAndEnabled()) continue;
    auto* listener = dynamic_cast<Listener*>(component);
    if (!listener) continue;
    // An exception ends only this listener's call; the others still hear of the event.
    try {
      if constexpr (std::is_void_v<Answer>) {
        (listener->*hear)(copy);
      } else {
        // Unlike ||, this calls the remaining listeners even after one has answered true.
        answer |= (listener->*hear)(copy);
      }
    } catch (...) {
      LogEscaped("pointer event");
    }
  }
  return answer;
}

SceneObject* TopmostAt(Vector2 pixels) {
  static auto& found = *new std::vector<Graphic*>;
  found.clear();
  Canvas::FindAt(pixels, found);
  return found.empty() ? nullptr : found.front()->Owner();
}

void Hover(Finger& finger, SceneObject* listener) {
  if (finger.Hovered.Get() == listener) return;
  // The new object is stored before the old one hears of the exit. If that listener destroys the
  // new one, its Ref is empty and Tell does nothing.
  Ref<SceneObject> left = finger.Hovered;
  finger.Hovered = listener;
  Tell(left, &HoverListener::OnPointerExit, finger.Event);
  Tell(finger.Hovered, &HoverListener::OnPointerEnter, finger.Event);
}

void MoveTo(Finger& finger, Vector2 position) {
  PointerEvent& event = finger.Event;
  event.Delta = position - event.Position;
  event.Position = position;
  SceneObject* target = TopmostAt(position);
  // An empty target goes on even if it was empty before: a destroyed target reads as null too, and
  // a parent that is still hovered must get its exit.
  if (target && event.Target.Get() == target) return;
  event.Target = target;
  const Canvas* canvas = Canvas::Of(target);
  event.EnterCamera = canvas ? canvas->WorldCamera() : nullptr;
  Hover(finger, NearestListener<HoverListener>(target));
}

void WatchLastSpot() {
  if (Last.Time == 0 || Time::RealNow() > Last.Time + SecondsWatched) return;
  // Compares click listeners, not graphics, so a new picture on the same button is no change.
  SceneObject* onTop = NearestListener<ClickListener>(TopmostAt(Last.Position));
  if (onTop == Last.OnTop.Get()) return;
  Last.OnTop = onTop;
  // If the object that was tapped is on top again, for instance because a window has closed, the
  // change is forgotten.
  Last.ChangedAt = onTop == Last.Clicked.Get() ? 0 : Time::SeenNow();  // back where it was
}

// Whether the press follows the last one on the same spot too soon, or hits something that has only just come
// there.
bool IsHasty(const Finger& finger) {
  // A tap is hasty only if all of this holds: the change is less than 0.6 seconds old, the latest
  // press less than 0.5, the tap would hit something other than the first one did, and it lies
  // within a quarter of an inch. At 400 dpi that is 100 pixels.
  if (Last.ChangedAt == 0 || Time::SeenNow() >= Last.ChangedAt + TapTimes::ToSeeChange) return false;
  if (Time::RealNow() >= Last.RepeatedAt + TapTimes::BetweenHastyTaps) return false;
  if (finger.Clicked.Get() == Last.Clicked.Get()) return false;
  return Vector2::Distance(finger.Event.Position, Last.Position) <= Device::Dpi() * SameSpotInches;
}

// Asks all the way up to the root, and one refusal is enough. Without an object the answer is
// true.
bool TakesTaps(SceneObject* object) {
  for (; object; object = object->Parent()) {
    for (Component* component : object->Components()) {
      auto* judge = dynamic_cast<TapJudge*>(component);
      if (judge && !judge->TakesTaps()) return false;
    }
  }
  return true;
}

void Press(Finger& finger) {
  PointerEvent& event = finger.Event;
  event.PressPosition = event.Position;
  event.PressCamera = event.EnterCamera;
  event.PressTime = Time::RealNow();
  SceneObject* target = event.Target;
  finger.IsDown = finger.MayClick = true;
  finger.IsDragging = false;
  finger.Pressed = NearestListener<PressListener>(target);
  finger.Clicked = NearestListener<ClickListener>(target);
  finger.Dragged = NearestListener<DragListener>(target);

  // Must be asked before Last is replaced, as it compares with the press before this one.
  const bool isHasty = IsHasty(finger);
  // The fields not given here become 0, so an earlier change no longer counts against later taps.
  if (!isHasty) Last = {event.Position, finger.Clicked, finger.Clicked, event.PressTime};
  // A refused tap counts here too, so quick tapping stays hasty until the player pauses or the
  // change is old enough. The rest of Last still describes the first tap.
  Last.RepeatedAt = event.PressTime;
  const bool isMeant = !isHasty && TakesTaps(finger.Clicked);
  // Tell stands first, so that the drag listener hears of the press even when the tap is refused,
  // and a list can still be dragged. With both Refs empty, neither press nor click listeners hear
  // of this finger until its next press.
  if (Tell(finger.Dragged, &DragListener::OnMayDrag, event) || !isMeant) {
    finger.Pressed = finger.Clicked = nullptr;
  }
  Tell(finger.Pressed, &PressListener::OnPointerDown, event);
}

void Drag(Finger& finger) {
  if (!finger.Dragged || finger.Event.Delta == Vector2()) return;
  if (!finger.IsDragging) {
    // At 400 dpi the way is 20 pixels. At 72 dpi it would be 3.6, so the least of 5 applies.
    float threshold = std::max(LeastDragPixels, Device::Dpi() * DragInches);
    if (Vector2::Distance(finger.Event.Position, finger.Event.PressPosition) <= threshold) return;
    finger.IsDragging = true;
    finger.MayClick = false;
    // What lies on a list is let go once the list moves.
    if (finger.Pressed.Get() != finger.Dragged.Get()) {
      // Pressed is emptied before the listener runs, so Release can't send a second OnPointerUp.
      Tell(std::exchange(finger.Pressed, nullptr), &PressListener::OnPointerUp, finger.Event);
    }
    Last = {};  // no tap, and what scrolls away below it uncovers nothing
    Tell(finger.Dragged, &DragListener::OnBeginDrag, finger.Event);
  }
  // The move that begins the drag is reported here as well. Its Delta is the way since the last
  // event, not since the press.
  Tell(finger.Dragged, &DragListener::OnDrag, finger.Event);
}

void Release(Finger& finger, bool cancelled) {
  finger.IsDown = false;
  Ref<SceneObject> pressed = std::exchange(finger.Pressed, nullptr);
  Ref<SceneObject> clicked = std::exchange(finger.Clicked, nullptr);
  Ref<SceneObject> dragged = std::exchange(finger.Dragged, nullptr);
  // Another finger may have closed it meanwhile.
  bool clicks = finger.MayClick && !cancelled && clicked && TakesTaps(clicked) &&
                NearestListener<ClickListener>(finger.Event.Target) == clicked.Get();
  // The click was decided above, before any listener could move things around. Listeners hear of
  // the release first, then of the click or the drag's end.
  Tell(pressed, &PressListener::OnPointerUp, finger.Event);
  if (clicks) Tell(clicked, &ClickListener::OnPointerClick, finger.Event);
  if (std::exchange(finger.IsDragging, false)) Tell(dragged, &DragListener::OnEndDrag, finger.Event);
}

// The reference is good only until another finger is added, as that can move the whole vector.
Finger& FingerOf(int id, Vector2 position) {
  std::vector<Finger>& fingers = Fingers();
  auto found = std::find_if(fingers.begin(), fingers.end(), [&](Finger& f) { return f.Event.TouchId == id; });
  if (found != fingers.end()) return *found;
  Finger& finger = fingers.emplace_back();
  finger.Event.TouchId = id;
  // Makes the first Delta in MoveTo zero.
  finger.Event.Position = position;
  return finger;
}

void Follow(const Touch& touch) {
  Finger& finger = FingerOf(touch.Id, touch.Position);
  // Comes first, since Press takes its listeners from the target found here.
  MoveTo(finger, touch.Position);
  if (touch.Phase == TouchPhase::Began) return Press(finger);
  // A finger whose press isn't known, for instance after Reset, only hovers.
  if (!finger.IsDown) return;
  // Before the release, so a finger that went far and was lifted within one frame counts as
  // dragged, not as a click.
  Drag(finger);
  if (touch.Phase != TouchPhase::Ended && touch.Phase != TouchPhase::Cancelled) return;
  Release(finger, touch.Phase == TouchPhase::Cancelled);
  if (touch.Id == 0 && Input::HasMouse()) return;  // goes on hovering
  Hover(finger, nullptr);
  // Only marked, so IsOverUI can still answer for it until the next Update.
  finger.IsGone = true;
}

}  // namespace

void TapGuard::ButtonHasChanged(double secondsToNotice) {
  _noticedAt = Time::SeenNow() + secondsToNotice;
}

bool TapGuard::IsMeant() const {
  return Time::SeenNow() >= _noticedAt;
}

void Pointers::Update() {
  Canvas::Update();
  std::erase_if(Fingers(), [](const Finger& finger) { return finger.IsGone; });
  WatchLastSpot();
  const std::vector<Touch>& touches = Input::Touches();
  for (const Touch& touch : touches) Follow(touch);

  bool mouseIsDown = std::any_of(touches.begin(), touches.end(), [](const Touch& t) { return t.Id == 0; });
  // With its button down the mouse is touch 0, and Follow has already moved it.
  if (Input::HasMouse() && !mouseIsDown) {
    Finger& mouse = FingerOf(0, Input::MousePosition());
    MoveTo(mouse, Input::MousePosition());
  }
  if (Input::Scroll() != Vector2()) {
    // Scrolling belongs to no finger, so it gets an event of its own with empty press fields.
    PointerEvent event;
    event.Position = Input::MousePosition();
    event.Scroll = Input::Scroll();
    event.Target = TopmostAt(event.Position);
    Tell(Ref<SceneObject>(NearestListener<ScrollListener>(event.Target)), &ScrollListener::OnScroll, event);
  }
}

void Pointers::Reset() {
  Fingers().clear();
  Last = {};
}

bool Pointers::IsOverUI(int touchId) {
  // Turns -1 into 0, the id of the mouse. A known finger answers with the target found in its last
  // move, a touch that has no Finger yet is looked up at its position, and any other id of 0 or
  // more gives false.
  int id = std::max(touchId, 0);
  for (const Finger& finger : Fingers()) {
    if (finger.Event.TouchId == id) return static_cast<bool>(finger.Event.Target);
  }
  for (const Touch& touch : Input::Touches()) {
    if (touch.Id == id) return HitsUI(touch.Position);
  }
  return touchId < 0 && HitsUI(Input::MousePosition());
}

bool Pointers::HitsUI(Vector2 pixels) {
  return TopmostAt(pixels) != nullptr;
}

std::vector<SceneObject*> Pointers::ObjectsAt(Vector2 pixels) {
  std::vector<Graphic*> found;
  Canvas::FindAt(pixels, found);
  std::vector<SceneObject*> objects;
  for (Graphic* graphic : found) objects.push_back(graphic->Owner());
  return objects;
}

}  // namespace engine
