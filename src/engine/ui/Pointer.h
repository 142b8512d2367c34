#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

namespace engine {

class Camera;

struct PointerEvent {
  int TouchId = 0;               // the mouse is 0
  Vector2 Position;              // pixels
  Vector2 PressPosition, Delta;  // since the press, since the last event
  Vector2 Scroll;
  Ref<Camera> PressCamera;  // of the canvas that was pressed; none on the screen's own
  Ref<Camera> EnterCamera;  // of the canvas under the pointer now
  Ref<SceneObject> Target;  // the topmost object under the pointer
  double PressTime = 0;     // real time
};

// What a component derives from, besides Component, to hear of pointers. An event goes to the nearest object,
// from the one that was hit upwards, with such a listener, and there to all of them.
struct HoverListener {
  virtual ~HoverListener() = default;
  virtual void OnPointerEnter(const PointerEvent& event) = 0;
  virtual void OnPointerExit(const PointerEvent& event) = 0;
};
struct PressListener {
  virtual ~PressListener() = default;
  virtual void OnPointerDown(const PointerEvent& event) = 0;
  virtual void OnPointerUp(const PointerEvent& event) = 0;  // also when released elsewhere
};
// Released over the same object, and not dragged away on the way.
struct ClickListener {
  virtual ~ClickListener() = default;
  virtual void OnPointerClick(const PointerEvent& event) = 0;
};
// Begins once the pointer has moved a few pixels.
struct DragListener {
  virtual ~DragListener() = default;
  // The finger went down on it, or on something that lies on it. If it answers true, nobody else hears of the
  // press.
  virtual bool OnMayDrag(const PointerEvent& event) { return false; }
  virtual void OnBeginDrag(const PointerEvent& event) = 0;
  virtual void OnDrag(const PointerEvent& event) = 0;
  virtual void OnEndDrag(const PointerEvent& event) = 0;
};
// Hasty taps -----------------------------------------------------------------------------------------------
//
// A tap counts if the player can have meant it. Pointers judges that for every tap: the second one on a spot
// never hits what the first has uncovered there, and a TapJudge above what is tapped can refuse. What only
// the button itself can know, that it has come to mean something else, its answer asks a TapGuard.

// How long players take, in seconds.
struct TapTimes {
  static constexpr double ToSeeWindow = 0.35;      // that he has opened
  static constexpr double ToSeeChange = 0.6;       // that he hasn't expected
  static constexpr double BetweenHastyTaps = 0.5;  // at most; who waits longer has looked
  static constexpr double BeforePaying = 0.8;      // a slow double tap takes more than half a second
};

// Above what is tapped: false while no tap can be meant for it, because it has only just come or is going.
struct TapJudge {
  virtual ~TapJudge() = default;
  virtual bool TakesTaps() const = 0;
};
// For a button that comes to mean something else, or to cost something, under the finger that has just
// tapped: a second tap that was already under way isn't meant for it.
class TapGuard {
public:
  void ButtonHasChanged(double secondsToNotice = TapTimes::BeforePaying);
  bool IsMeant() const;

private:
  double _noticedAt = 0;
};

struct ScrollListener {
  virtual ~ScrollListener() = default;
  virtual void OnScroll(const PointerEvent& event) = 0;
};

// Finds what is under a pointer and tells it.
class Pointers {
public:
  // Whether a canvas catches this touch; -1 asks for the mouse.
  static bool IsOverUI(int touchId = -1);
  static bool HitsUI(Vector2 pixels);
  // Everything that catches a pointer there, topmost first.
  static std::vector<SceneObject*> ObjectsAt(Vector2 pixels);

  // For the application: turns this frame's touches into events.
  static void Update();
  static void Reset();
};

}  // namespace engine
