/*
 * Once a frame, Gestures::Update sorts out the touches that began over the UI and hands the rest,
 * or all of them, to each gesture in the shared list. Gesture::Update boils them down to a finger
 * count, their middle (the focus) and its movement, and then lets the kind's Judge decide. Judge
 * reports through SetState, which stores the state and calls the listeners. The base must do its
 * part first, because Judge works on the values left there, and a press is over only when a frame
 * with no fingers has been judged as well.
 */
#include "engine/input/Gestures.h"

#include <algorithm>
#include <cmath>

#include "engine/app/Device.h"
#include "engine/base/ProcessState.h"
#include "engine/time/Time.h"
#include "engine/ui/Pointer.h"

namespace engine {

namespace {
// These are not owned: a gesture takes itself out when it is destroyed.
std::vector<Gesture*> gestures;
std::vector<int> touchesOverUI;  // ids of those that began there
ProcessState forgetGestures([] {
  gestures.clear();
  touchesOverUI.clear();
});

bool IsDown(const Touch& touch) {
  return touch.Phase != TouchPhase::Ended && touch.Phase != TouchPhase::Cancelled;
}
bool BeganOverUI(int id) {
  return std::find(touchesOverUI.begin(), touchesOverUI.end(), id) != touchesOverUI.end();
}
}  // namespace

void Gestures::Add(Gesture* gesture) {
  if (std::find(gestures.begin(), gestures.end(), gesture) == gestures.end()) gestures.push_back(gesture);
}
void Gestures::Remove(Gesture* gesture) {
  std::erase(gestures, gesture);
}
float Gestures::PixelsToUnits(float pixels) {
  return pixels / Device::Dpi();
}

void Gestures::Update() {
  const std::vector<Touch>& touches = Input::Touches();
  static std::vector<Touch> inWorld;
  inWorld.clear();
  for (const Touch& touch : touches) {
    if (touch.Phase == TouchPhase::Began) {
      // Ids come back: the mouse is finger 0 at every press. Without this, a touch in the world
      // would inherit the mark of an earlier one on the UI.
      std::erase(touchesOverUI, touch.Id);
      if (Pointers::IsOverUI(touch.Id)) touchesOverUI.push_back(touch.Id);
    }
    if (!BeganOverUI(touch.Id)) inWorld.push_back(touch);
  }

  // Callbacks may add and remove gestures.
  static std::vector<Gesture*> all;
  all = gestures;
  for (Gesture* gesture : all) {
    // A callback may have removed or destroyed this one since the copy was made, so the pointer is
    // only compared until it is known to be listed still.
    if (std::find(gestures.begin(), gestures.end(), gesture) == gestures.end()) continue;
    gesture->Update(gesture->AlsoOverUI ? touches : inWorld);
  }
}

// What all have in common ----------------------------------------------------------------------------------

Gesture::~Gesture() {
  Gestures::Remove(this);
}

void Gesture::Update(const std::vector<Touch>& touches) {
  Vector2 sum, first;
  int fingers = 0;
  bool isCancelled = false;
  for (const Touch& touch : touches) {
    isCancelled |= touch.Phase == TouchPhase::Cancelled;
    if (!IsDown(touch)) continue;
    if (fingers == 0) first = touch.Position;
    // With fewer than two fingers down this keeps its last value.
    if (fingers == 1) _between = touch.Position - first;
    sum += touch.Position;
    ++fingers;
  }
  // The first frame without fingers gets through, as _fingers still holds the old count. Taps are
  // judged in that frame.
  if (fingers == 0 && _fingers == 0) return;

  if (_fingers == 0) {
    _pressTime = Time::RealNow();
    _most = 0;
    _state = GestureState::Possible;
  }
  _fingersChanged = fingers != _fingers;
  _fingers = fingers;
  _most = std::max(_most, fingers);
  // A finger that comes or goes moves their middle, but nobody has moved.
  const Vector2 focus = fingers ? sum / static_cast<float>(fingers) : _focus;
  _delta = _fingersChanged ? Vector2() : focus - _focus;
  _focus = focus;
  if (_fingersChanged && fingers) {
    _startFocus = focus;
    _startTime = Time::RealNow();
  }
  // Left alone when the count changes, so that after the release listeners can still read how fast
  // the fingers were going.
  if (Time::RealDelta() > 0 && !_fingersChanged) _velocity = _delta / Time::RealDelta();
  if (isCancelled) return Cancel();
  Judge();
}

// Listeners hear of it only if they were told Began before; otherwise the gesture fails silently.
void Gesture::Cancel() {
  const bool wasRunning = IsRunning();
  _state = GestureState::Failed;  // until the next press
  if (wasRunning) SetState(GestureState::Failed);
}

void Gesture::SetState(GestureState state) {
  _state = state;
  OnStateChanged(*this);
}

bool Gesture::HasRightTouches() const {
  // With a minimum of 2 and a maximum left at 1, exactly two fingers are right.
  return _fingers >= MinimumTouches && _fingers <= std::max(MinimumTouches, MaximumTouches);
}

// The straight line from the focus at the last change in the finger count, not the length of the
// path: going out and back gives 0.
float Gesture::Way() const {
  return Gestures::PixelsToUnits((_focus - _startFocus).Length());
}

// The kinds ------------------------------------------------------------------------------------------------

void TapGesture::Judge() {
  if (_fingersChanged && _pressTime == Time::RealNow()) _hasStrayed = false;
  if (_fingers) {
    // Remembered, because Way() starts again from 0 when a finger comes or goes, and shrinks when
    // the finger returns.
    _hasStrayed |= Way() > ThresholdUnits;
    return;
  }

  const double now = Time::RealNow();
  const bool isTap = !_hasStrayed && _most >= MinimumTouches &&
                     _most <= std::max(MinimumTouches, MaximumTouches) &&
                     now - _pressTime <= ThresholdSeconds;

  // The pause runs from the last release to this press. At 0.4 seconds, a release at 1.0 and a
  // press at 1.3 continue the series, while a press at 1.5 starts a new one.
  if (_pressTime - _lastTapTime > ThresholdSeconds) _taps = 0;
  _lastTapTime = now;
  _taps = isTap ? _taps + 1 : 0;
  if (!isTap) return SetState(GestureState::Failed);
  // Waiting for further taps is not reported.
  if (_taps < TapsRequired) return;
  _taps = 0;
  SetState(GestureState::Ended);
}

void PanGesture::Judge() {
  if (IsRunning()) {
    // Only Failed bars a new start, so a pan that ended because a second finger came down can
    // begin again in the same press once the count is right.
    if (!HasRightTouches()) return SetState(GestureState::Ended);
    if (_delta != Vector2()) SetState(GestureState::Executing);
  } else if (_state != GestureState::Failed && HasRightTouches() && Way() >= ThresholdUnits) {
    SetState(GestureState::Began);
  }
}

void ScaleGesture::Judge() {
  const float before = _distance;
  // At least one pixel, since the next frame divides by it.
  _distance = std::max(_between.Length(), 1.0f);
  if (_fingersChanged) _startDistance = _distance;
  _multiplier = 1;
  if (IsRunning()) {
    if (!HasRightTouches()) return SetState(GestureState::Ended);
    // Relative to the last frame: from 200 to 220 pixels gives 1.1. In the frame of Began it is
    // still 1, so the way to the threshold is not passed on as a jump.
    _multiplier = _distance / before;
    if (_multiplier != 1) SetState(GestureState::Executing);
  } else if (_state != GestureState::Failed && HasRightTouches() &&
             Gestures::PixelsToUnits(std::abs(_distance - _startDistance)) >= ThresholdUnits) {
    SetState(GestureState::Began);
  }
}

void RotateGesture::Judge() {
  const float before = _angle;
  _angle = std::atan2(_between.y, _between.x) / DegreesToRadians;
  // Takes the short way round: from 179 to -179 degrees the difference is -358, which becomes 2.
  _turn = _fingersChanged ? 0 : std::remainder(_angle - before, 360.0f);
  // Added up over frames, as one frame's turn is small: 1, 1.5 and 1 degrees make 3.5 and pass a
  // threshold of 3.
  _whole = _fingersChanged ? 0 : _whole + _turn;
  if (IsRunning()) {
    if (!HasRightTouches()) return SetState(GestureState::Ended);
    if (_turn != 0) SetState(GestureState::Executing);
  } else if (_state != GestureState::Failed && HasRightTouches() && std::abs(_whole) >= AngleThreshold) {
    SetState(GestureState::Began);
  }
}

void LongPressGesture::Judge() {
  if (IsRunning()) {
    if (!HasRightTouches()) return SetState(GestureState::Ended);
    if (_delta != Vector2()) SetState(GestureState::Executing);
  } else if (_state == GestureState::Possible) {
    if (!_fingers || Way() > ThresholdUnits) return SetState(GestureState::Failed);
    // Counted from the last change in the number of fingers, so a second finger starts the wait
    // anew.
    if (HasRightTouches() && Time::RealNow() - _startTime >= MinimumSeconds) SetState(GestureState::Began);
  }
}

void SwipeGesture::Judge() {
  if (_state != GestureState::Possible || !HasRightTouches()) return;
  const double seconds = Time::RealNow() - _startTime;
  // The speed is the average since the start. At the defaults, 1.2 inches in 0.3 seconds pass, as
  // 0.9 are needed; in 0.5 seconds it would take 1.5.
  if (Way() < MinimumUnits || Way() < MinimumSpeedUnits * seconds) return;
  const Vector2 way = _focus - _startFocus;
  // The longer axis wins, and a tie goes to the horizontal: (3, -2) becomes (1, 0).
  _direction = std::abs(way.x) >= std::abs(way.y) ? Vector2{std::copysign(1.0f, way.x), 0}
                                                  : Vector2{0, std::copysign(1.0f, way.y)};
  SetState(GestureState::Ended);
}

}  // namespace engine
