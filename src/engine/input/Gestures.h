#pragma once

#include <vector>

#include "engine/base/Callback.h"
#include "engine/input/Input.h"

namespace engine {

// A gesture goes from Began through any number of Executing (each tells of a change) to Ended. A tap or swipe
// is told as Ended alone; what was no gesture after all, or was cancelled, as Failed.
enum class GestureState { Possible, Began, Executing, Ended, Failed };

// Base of the recognizers. Add a listener, then Gestures::Add it; it watches for as long as it lives.
// Distances are inches on the screen, so that they suit every phone. Times are real time, not game time.
class Gesture {
public:
  Gesture() = default;
  virtual ~Gesture();
  Gesture(const Gesture&) = delete;
  Gesture& operator=(const Gesture&) = delete;

  Event<Gesture&> OnStateChanged;
  int MinimumTouches = 1, MaximumTouches = 1;  // fingers at once; the minimum wins
  bool AlsoOverUI = false;                     // else touches that begin on a canvas are ignored

  GestureState State() const { return _state; }
  Vector2 Focus() const { return _focus; }        // the middle of the touches, in pixels
  Vector2 Delta() const { return _delta; }        // how far the focus moved since the last frame
  Vector2 Velocity() const { return _velocity; }  // pixels a second

  // Called with the touches that count for this gesture, in each frame that has any.
  void Update(const std::vector<Touch>& touches);
  void Cancel();

protected:
  // Sets the state from what has changed in this frame.
  virtual void Judge() = 0;

  void SetState(GestureState state);
  bool IsRunning() const { return _state == GestureState::Began || _state == GestureState::Executing; }
  bool HasRightTouches() const;
  float Way() const;  // inches from where the gesture began

  GestureState _state = GestureState::Possible;
  Vector2 _focus, _delta, _startFocus, _velocity;
  Vector2 _between;             // from the first finger to the second
  int _fingers = 0, _most = 0;  // down now, and the most since the first press
  bool _fingersChanged = false;
  double _pressTime = 0;  // of the first finger
  double _startTime = 0;  // when the number of fingers last changed
};

// Ended when released in time and in place.
class TapGesture : public Gesture {
public:
  int TapsRequired = 1;
  float ThresholdSeconds = 0.4f, ThresholdUnits = 0.3f;

protected:
  void Judge() override;

private:
  double _lastTapTime = 0;
  int _taps = 0;
  bool _hasStrayed = false;
};

class PanGesture : public Gesture {
public:
  float ThresholdUnits = 0.05f;

protected:
  void Judge() override;
};

class ScaleGesture : public Gesture {
public:
  ScaleGesture() { MinimumTouches = MaximumTouches = 2; }
  float ThresholdUnits = 0.15f;
  float ScaleMultiplier() const { return _multiplier; }  // since the last frame

protected:
  void Judge() override;

private:
  float _startDistance = 0, _distance = 0, _multiplier = 1;
};

class RotateGesture : public Gesture {
public:
  RotateGesture() { MinimumTouches = MaximumTouches = 2; }
  float AngleThreshold = 3;
  float RotationDelta() const { return _turn; }  // degrees since the last frame

protected:
  void Judge() override;

private:
  float _angle = 0, _turn = 0, _whole = 0;
};

// Began when held long enough without moving.
class LongPressGesture : public Gesture {
public:
  float MinimumSeconds = 0.3f, ThresholdUnits = 0.35f;

protected:
  void Judge() override;
};

// Ended as soon as it was far and fast enough.
class SwipeGesture : public Gesture {
public:
  float MinimumUnits = 1, MinimumSpeedUnits = 3;
  Vector2 Direction() const { return _direction; }  // one of the four

protected:
  void Judge() override;

private:
  Vector2 _direction;
};

class Gestures {
public:
  static void Add(Gesture* gesture);
  static void Remove(Gesture* gesture);
  // Inches on the screen.
  static float PixelsToUnits(float pixels);

  // For the application, after Pointers::Update.
  static void Update();
};

}  // namespace engine
