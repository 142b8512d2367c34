/*
 * Turns the first touch on a collider into press, hold, drag, long tap, tap and double tap events.
 * Press() opens a touch, Hold() follows it in each frame and Release() closes it; both do nothing
 * unless _isTouching was set by a press on the collider and off the UI.
 */
#include "TDFramework/Scene/SpriteTouchController.h"

#include "engine/graphics/Camera.h"
#include "engine/input/Input.h"
#include "engine/physics/Physics.h"
#include "engine/time/Time.h"
#include "engine/ui/Pointer.h"

namespace TD {

using engine::TouchPhase;
using engine::Vector2;

DESCRIBE(SpriteTouchController) {
  FIELDS(OnTouchStart, OnTouchEnd, OnTap, OnDoubleTap, OnHold, OnLongTap, OnEndDrag, OnBeginDrag, _mainCamera,
         _collider2D, _doubleTapDelay, _longTapThreshold, _dragThresholdPixels);
}

void SpriteTouchController::SetMainCamera(engine::Camera* camera) {
  _mainCamera = camera;
}

void SpriteTouchController::SetInteractionEnabled(bool isEnabled) {
  if (_collider2D) _collider2D->SetEnabled(isEnabled);
  SetEnabled(isEnabled);
}

bool SpriteTouchController::IsPointerOverUI(Vector2 screenPoint) const {
  return engine::Pointers::HitsUI(screenPoint);
}

// Drops an open press without sending OnEndDrag or OnTouchEnd.
void SpriteTouchController::OnDisable() {
  _isTouching = _hasDragged = _longTapTriggered = false;
  _touchTime = 0;
}

void SpriteTouchController::OnUpdate() {
  if (engine::Input::Touches().empty()) return;
  engine::Touch touch = engine::Input::Touches().front();
  switch (touch.Phase) {
    case TouchPhase::Began:
      return Press(touch);
    case TouchPhase::Moved:
    case TouchPhase::Stationary:
      return Hold(touch);
    case TouchPhase::Ended:
      // Lets a quick swipe become a drag before Release() decides whether it was a tap.
      if (touch.Delta != Vector2()) Hold(touch);  // it has moved in the same frame
      return Release(touch);
    case TouchPhase::Cancelled:
      return;  // the press stays open for the touches that follow
  }
}

Vector2 SpriteTouchController::WorldPoint(const engine::Touch& touch) const {
  return _mainCamera ? _mainCamera->ScreenToWorld(touch.Position).XY() : Vector2();
}

void SpriteTouchController::Press(const engine::Touch& touch) {
  if (!_collider2D || IsPointerOverUI(touch.Position) || !_collider2D->Contains(WorldPoint(touch))) return;
  _touchTime = 0;
  _isTouching = true;
  _hasDragged = _longTapTriggered = false;
  _touchStartPosScreen = touch.Position;
  OnTouchStart();
}

void SpriteTouchController::Hold(const engine::Touch& touch) {
  if (!_isTouching) return;
  _touchTime += engine::Time::Delta();
  // Once past the threshold the press stays a drag, even if the finger comes back.
  if (!_hasDragged && Vector2::Distance(touch.Position, _touchStartPosScreen) > _dragThresholdPixels) {
    _hasDragged = true;
    OnBeginDrag();
  }
  if (_hasDragged) {
    OnDrag(WorldPoint(touch));
  } else if (!_longTapTriggered && _touchTime >= _longTapThreshold) {
    // Fires once for each press; later frames without a drag send OnHold again.
    _longTapTriggered = true;
    OnLongTap();
  } else {
    OnHold();
  }
}

void SpriteTouchController::Release(const engine::Touch& touch) {
  if (!_isTouching) return;
  if (_hasDragged) {
    OnEndDrag();
  } else if (!_longTapTriggered && !IsPointerOverUI(touch.Position)) {
    double now = engine::Time::Now();
    if (now - _lastTapTime < _doubleTapDelay) {
      // With a delay of 0.3, taps at 5.0 and 5.2 send OnTap and then OnDoubleTap. The reset makes
      // a third at 5.4 a single tap again, not a second double tap.
      _lastTapTime = 0;
      OnDoubleTap();
    } else {
      _lastTapTime = now;
      OnTap();
    }
  }
  OnTouchEnd();
  _isTouching = false;
}

}  // namespace TD
