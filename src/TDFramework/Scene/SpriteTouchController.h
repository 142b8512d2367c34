/*
 * Declares a component that turns touches into start, end, tap, hold and drag events. OnUpdate
 * takes no arguments, so whatever has to outlast a frame, such as the start point and the drag and
 * long-tap flags, is kept in the private fields. A camera is held as a reference because touches
 * are in screen space, while OnDrag hands out a world position.
 */
#pragma once

#include "engine/base/Callback.h"
#include "engine/scene/SceneEvent.h"

namespace engine {
class Camera;
class Collider;
struct Touch;
}  // namespace engine

namespace TD {

// Taps, holds and drags on something in the world. Only the first finger counts.
class SpriteTouchController : public engine::Component {
  COMPONENT(SpriteTouchController)
public:
  using Vector2Event = engine::Event<engine::Vector2>;
  engine::SceneEvent OnTouchStart, OnTouchEnd, OnTap, OnDoubleTap, OnHold, OnLongTap, OnEndDrag, OnBeginDrag;
  Vector2Event OnDrag;  // where the finger is in the world

  engine::Camera* MainCamera() const { return _mainCamera; }
  void SetMainCamera(engine::Camera* camera);
  void SetInteractionEnabled(bool isEnabled);
  bool IsPointerOverUI(engine::Vector2 screenPoint) const;

protected:
  void OnUpdate() override;
  void OnDisable() override;

private:
  void Press(const engine::Touch& touch);
  void Hold(const engine::Touch& touch);
  void Release(const engine::Touch& touch);
  engine::Vector2 WorldPoint(const engine::Touch& touch) const;

  engine::Ref<engine::Camera> _mainCamera;
  engine::Ref<engine::Collider> _collider2D;
  float _doubleTapDelay = 0.3f;
  float _longTapThreshold = 0.8f;
  // In screen pixels, the same space as _touchStartPosScreen, so it must not be compared with
  // world distances.
  float _dragThresholdPixels = 20;

  bool _isTouching = false;
  float _touchTime = 0;
  double _lastTapTime = 0;
  engine::Vector2 _touchStartPosScreen;
  bool _hasDragged = false;
  bool _longTapTriggered = false;
};

}  // namespace TD
