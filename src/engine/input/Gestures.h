#pragma once

#include <functional>
#include <vector>

#include "engine/input/Input.h"

namespace engine {

enum class GestureState { Possible, Began, Executing, Ended, Failed };

// Base of the recognizers. Set the callback, then AddGesture; remove it when its owner goes.
// Distances are inches on the screen, so that they suit every phone.
class Gesture {
public:
  virtual ~Gesture() = default;

  std::function<void(Gesture&)> OnStateChanged;
  int MinimumTouches = 1, MaximumTouches = 1;
  bool AlsoOverUI = false;  // else a touch that begins on a canvas doesn't count

  GestureState State() const { return _state; }
  Vector2 Focus() const { return _focus; }  // the middle of the touches, in pixels
  Vector2 Delta() const { return _delta; }  // the focus' way since the last call
  Vector2 StartFocus() const { return _startFocus; }
  Vector2 Velocity() const { return _velocity; }  // pixels a second

  virtual void Update(const std::vector<Touch>& touches) = 0;
  void Cancel();

protected:
  void SetState(GestureState state);
  void Track(const std::vector<Touch>& touches);

  GestureState _state = GestureState::Possible;
  Vector2 _focus, _delta, _startFocus, _velocity;
};

class TapGesture : public Gesture {
public:
  int TapsRequired = 1;
  float ThresholdSeconds = 0.4f, ThresholdUnits = 0.3f;
  void Update(const std::vector<Touch>& touches) override;

private:
  double _pressTime = 0, _lastTapTime = 0;
  int _taps = 0;
};

class PanGesture : public Gesture {
public:
  float ThresholdUnits = 0.05f;
  void Update(const std::vector<Touch>& touches) override;
};

class ScaleGesture : public Gesture {
public:
  ScaleGesture() { MinimumTouches = MaximumTouches = 2; }
  float ThresholdUnits = 0.15f;
  float ScaleMultiplier() const { return _multiplier; }  // since the last call
  void Update(const std::vector<Touch>& touches) override;

private:
  float _distance = 0, _multiplier = 1;
};

class RotateGesture : public Gesture {
public:
  RotateGesture() { MinimumTouches = MaximumTouches = 2; }
  float AngleThreshold = 3;
  float RotationDelta() const { return _turn; }  // degrees since the last call
  void Update(const std::vector<Touch>& touches) override;

private:
  float _angle = 0, _turn = 0;
};

class LongPressGesture : public Gesture {
public:
  float MinimumSeconds = 0.3f, ThresholdUnits = 0.35f;
  void Update(const std::vector<Touch>& touches) override;

private:
  double _pressTime = 0;
};

class SwipeGesture : public Gesture {
public:
  float MinimumUnits = 1, MinimumSpeedUnits = 3;
  Vector2 Direction() const { return _direction; }  // one of the four
  void Update(const std::vector<Touch>& touches) override;

private:
  Vector2 _direction;
};

class Gestures {
public:
  static void Add(Gesture* gesture);
  static void Remove(Gesture* gesture);
  // Inches on the screen.
  static float PixelsToUnits(float pixels);

  // For the application.
  static void Update();
};

}  // namespace engine
