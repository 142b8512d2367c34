#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

namespace engine {

class Camera;

struct PointerEvent {
  int TouchId = 0;               // the mouse is 0
  Vector2 Position;              // pixels
  Vector2 PressPosition, Delta;  // since the press, and since the last event
  Vector2 Scroll;
  Ref<Camera> PressCamera;  // the camera of the canvas that was pressed; none for overlays
  Ref<Camera> EnterCamera;  // the camera of the canvas now under the pointer
  Ref<SceneObject> Target;  // the topmost object under the pointer
  double PressTime = 0;     // real time
};

// Interfaces by which a component hears of pointers. An event goes to the object that was hit, or to the
// nearest parent that has a listener for it, and there to all such listeners.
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
  // Told when a finger goes down on this object or on one inside it. If it returns true, nobody else hears of
  // the press.
  virtual bool OnMayDrag(const PointerEvent& event) { return false; }
  virtual void OnBeginDrag(const PointerEvent& event) = 0;
  virtual void OnDrag(const PointerEvent& event) = 0;
  virtual void OnEndDrag(const PointerEvent& event) = 0;
};
// Hasty taps -----------------------------------------------------------------------------------------------
//
// A tap counts only if the player can have meant it. Pointers checks each tap: a quick second tap never hits
// what the first one has uncovered, and a TapJudge above the tapped object can refuse. If a button changes
// its own meaning, only its handler knows; it asks a TapGuard.

// How long players need, in seconds.
struct TapTimes {
  static constexpr double ToSeeWindow = 0.35;      // that a window has opened
  static constexpr double ToSeeChange = 0.6;       // that something has changed unexpectedly
  static constexpr double BetweenHastyTaps = 0.5;  // longer pauses mean that the player has looked
  static constexpr double BeforePaying = 0.8;      // longer than a slow double tap takes
};

// Sits above what is tapped. Returns false while no tap can be meant for it, because it has only just
// appeared or is going away.
struct TapJudge {
  virtual ~TapJudge() = default;
  virtual bool TakesTaps() const = 0;
};
// For a button whose next tap means something else or costs something. It ignores a second tap that was
// already on its way when the button changed.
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
