/*
 * Sizes the battle's camera to the board and scrolls it up and down within limits. FitToBoard
 * finds the size and the limits whenever the board or the screen changes. In between, touches,
 * inertia and the screen's edges just shift _targetY; Move then clamps it and lets the camera
 * spring after it, once a frame. Whoever moves the camera from elsewhere has to call SyncToCamera,
 * or Move pulls it back to the old target.
 */
#include "hexgame/Board/CameraDragVertical.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/app/Device.h"
#include "engine/base/Log.h"
#include "engine/graphics/Camera.h"
#include "engine/input/Input.h"
#include "engine/time/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointer.h"
#include "hexgame/Board/HexGridBehaviour.h"
#include "hexgame/Building/BuildingTouchDrag.h"

namespace Tarnholm {

using engine::Time;
using engine::Vector2;
using engine::Vector3;

DESCRIBE(CameraDragVertical) {
  FIELDS(_camera, _cameraDragging, _dragSpeed, _smoothTime, _inertiaDecay, _maxInertiaSpeed, _gridBehaviour,
         _fitGridWidth, _widestView, _enableAutoZoom, _baseRadius, _sizeAtBaseRadius, _sizeMargin,
         _autoZoomOffset, _widestAspect, _minSize, _maxSize, _enableDragBounds, _boundsPaddingBottom,
         _boundsPaddingTop, _paddingBoardWidth, _centerOnGridX, _enableEdgeScroll, _edgeScrollThresholdPx,
         _edgeScrollSpeedPxPerSec, _edgeScrollBottomUi, _edgeScrollBottomUiHeightPx);
}

void CameraDragVertical::OnWake() {
  if (_camera) {
    _targetY = _camera->Owner()->Position().y;
  } else {
    engine::Log::Error("CameraDragVertical missing Camera reference.", this);
    SetEnabled(false);
  }
}

void CameraDragVertical::OnEnable() {
  if (_gridBehaviour) _gridBehaviour->OnGridRebuilt.Add(this, &CameraDragVertical::FitToBoard);
  engine::Device::OnScreenChanged().Add(this, &CameraDragVertical::FitToBoard);
  // The board or the screen may have changed while nobody was listening.
  FitToBoard();
}

void CameraDragVertical::OnDisable() {
  if (_gridBehaviour) _gridBehaviour->OnGridRebuilt.Remove(this, &CameraDragVertical::FitToBoard);
  engine::Device::OnScreenChanged().Remove(this, &CameraDragVertical::FitToBoard);
}

void CameraDragVertical::SetInputEnabled(bool enabled) {
  _inputEnabled = enabled;
  if (enabled) return;
  _dragging = false;
  _inertiaVelocity = 0;
}

void CameraDragVertical::SyncToCamera() {
  if (_camera) _targetY = _camera->Owner()->Position().y;
  _dragging = false;
  _smoothVelocity = _inertiaVelocity = 0;
}

Vector3 CameraDragVertical::GetBoundedPosition(float targetY) const {
  if (!_camera) return {};
  Vector3 here = _camera->Owner()->Position();
  return {_centerOnGridX && _hasBounds ? _centerX : here.x, Clamp(targetY), here.z};
}

// The board -----------------------------------------------------------------------------------------------

void CameraDragVertical::FitToBoard() {
  std::optional<engine::Rect> board = _gridBehaviour ? _gridBehaviour->CenterBounds() : std::nullopt;
  _hasBounds = board.has_value();
  if (!board || !_camera) return;
  // The order counts: FitBounds sets the limits, and Clamp narrows them by the camera's size, so
  // the new size must be in place before the position is found.
  const float size = FindSize(FitBounds(*board));
  _camera->SetOrthographicSize(size);
  if (_cameraDragging) _cameraDragging->SetOrthographicSize(size);

  _camera->Owner()->SetPosition(GetBoundedPosition(_camera->Owner()->Position().y));
  _targetY = _camera->Owner()->Position().y;
}

float CameraDragVertical::FitBounds(const engine::Rect& board) {
  const float margin = std::max(0.0f, _sizeMargin);
  const float top = std::max(0.0f, _boundsPaddingTop), bottom = std::max(0.0f, _boundsPaddingBottom);
  float aspect = _camera->Aspect() > 0 ? _camera->Aspect() : 1;
  // A wider screen is reckoned as this one: with a limit of 0.5 and half a width of 5, the size is
  // 10 even at an aspect of 0.75, where the board alone would need 6.67.
  if (_widestAspect > 0) aspect = std::min(aspect, _widestAspect);
  aspect = std::max(aspect, 0.0001f);
  // The wider the view, the more of the board the interface covers.
  const float usual = _paddingBoardWidth > 0 ? _paddingBoardWidth / 2 + margin : 0;
  float half = board.width / 2 + margin;  // of the view's width
  float notch = 0, edge = 0;              // above and below the interface, in parts of the screen
  if (_widestView > 0 && usual > 0) {
    const float screen = std::max(1.0f, engine::Device::ScreenSize().y);
    notch = 1 - engine::Device::SafeArea().Top() / screen;
    edge = engine::Device::SafeArea().y / screen;
    // How much board height fits for each unit of half the width, after the screen's margins and
    // the paddings, which grow with the width. With aspect 0.5, no margins, paddings of 4 together
    // and usual 5, it is 4 - 0.8 = 3.2, so a board 24 high needs half a width of 7.5.
    const float free = 2 / aspect * (1 - notch - edge) - (top + bottom) / usual;
    // With no room left, no width would do, and the widest view decides.
    const float whole = free > 0 ? board.height / free : INFINITY;
    // The board's own width comes first, even if it exceeds the widest view. With 5 for the width,
    // 7.5 for the height and a widest view of 14, this gives 7.
    half = std::max(half, std::min(whole, _widestView / 2));
  }
  const float scale = usual > 0 ? half / usual : 1;
  // The paddings grow with the view, so 2 becomes 2.8 when half is 7 and usual is 5. The strip
  // outside the safe area is added in world units, so the outermost rows can be scrolled clear of
  // it.
  _minBoundY = board.y - bottom * scale - 2 * half / aspect * edge;
  _maxBoundY = board.Top() + top * scale + 2 * half / aspect * notch;
  _centerX = board.Center().x;
  return half / aspect;
}

float CameraDragVertical::FindSize(float boardSize) const {
  float size = _camera->OrthographicSize();
  if (_fitGridWidth) {
    size = boardSize + _autoZoomOffset;
  } else if (_enableAutoZoom && _baseRadius > 0) {
    auto radius = static_cast<float>(std::max(0, _gridBehaviour->HexRadius()));
    // Here the margin is a factor, not a width added as in FitBounds. With the default values,
    // radius 4 gives 13 * 4 / 8 = 6.5.
    size = _sizeMargin * (_sizeAtBaseRadius * radius / _baseRadius) + _autoZoomOffset;
  }
  // If the two limits cross, the maximum wins; std::clamp would be undefined then.
  return std::max(0.01f, std::min(std::max(size, _minSize), _maxSize));
}

float CameraDragVertical::Clamp(float y) const {
  if (!_enableDragBounds || !_hasBounds || !_camera) return y;
  // The camera sees its size upwards and downwards, so its centre stays that far inside. Limits 0
  // and 30 with size 10 allow 10 to 20; with size 20 they cross, and the board is centred at 15.
  float low = _minBoundY + _camera->OrthographicSize(), high = _maxBoundY - _camera->OrthographicSize();
  return high < low ? (low + high) / 2 : std::clamp(y, low, high);
}

float CameraDragVertical::UnitsPerPixel() const {
  return 2 * _camera->OrthographicSize() / std::max(1.0f, engine::Device::ScreenSize().y);
}

// Every frame ----------------------------------------------------------------------------------------------

void CameraDragVertical::OnUpdate() {
  if (!_camera) return;
  // A dragged building takes the finger away from the camera, which then scrolls at the edges
  // instead. Move runs in any case, so a way already begun is finished.
  if (!_inputEnabled || BuildingTouchDrag::IsAnyDragging()) {
    _dragging = false;
    _inertiaVelocity = 0;
    if (_inputEnabled) ScrollAtEdges();
  } else {
    ReadTouch();
  }
  Move();
}

void CameraDragVertical::ReadTouch() {
  const std::vector<engine::Touch>& touches = engine::Input::Touches();
  // With a second finger down the drag pauses, but it isn't ended.
  if (touches.size() != 1) return;
  const engine::Touch& touch = touches.front();
  bool isTaken = BuildingTouchDrag::IsAnyTouching() || engine::Pointers::IsOverUI(touch.Id);
  switch (touch.Phase) {
    case engine::TouchPhase::Began:
      _dragging = !isTaken;
      if (isTaken) return;
      _finger = touch.Id;
      _lastScreenPosition = touch.Position;
      _inertiaVelocity = 0;
      // A new drag starts from where the camera is, not from where it was still heading.
      _targetY = _camera->Owner()->Position().y;
      return;
    case engine::TouchPhase::Moved:
    case engine::TouchPhase::Stationary:
      _dragging = _dragging && !isTaken;
      // When another finger has taken over, the way is measured from its own position; otherwise
      // the camera would jump by the distance between the two.
      if (std::exchange(_finger, touch.Id) != touch.Id) _lastScreenPosition = touch.Position;
      if (_dragging) Drag(touch.Position);
      return;
    case engine::TouchPhase::Ended:
    case engine::TouchPhase::Cancelled:
      _dragging = false;
      return;
  }
}

void CameraDragVertical::Drag(Vector2 screenPosition) {
  // The camera goes against the finger, so the board seems to stick to it.
  float way = _dragSpeed * (_lastScreenPosition.y - screenPosition.y) * UnitsPerPixel();
  _targetY += way;
  // A finger that rests before it lifts gives a way of 0 here, and so no inertia. A frame without
  // time keeps the last speed rather than divide by 0.
  if (Time::Delta() > 0)
    _inertiaVelocity = std::clamp(way / Time::Delta(), -_maxInertiaSpeed, _maxInertiaSpeed);
  _lastScreenPosition = screenPosition;
}

void CameraDragVertical::ScrollAtEdges() {
  float band = _edgeScrollThresholdPx;
  if (!_enableEdgeScroll || band <= 0) return;
  const std::vector<engine::Touch>& touches = engine::Input::Touches();
  float y = touches.empty() ? engine::Input::MousePosition().y : touches.front().Position.y;
  float bottom = band + BottomUiHeight(), top = engine::Device::ScreenSize().y - band;
  float depth = 0;
  // Full speed is reached one band inside the threshold: with a band of 60 and nothing at the
  // bottom, y = 30 scrolls down at half speed. Above an interface 200 high, scrolling begins at
  // 260 and is full from 200 down.
  if (y <= bottom) {
    depth = -engine::Clamp01((bottom - y) / band);
  } else if (y >= top) {
    depth = engine::Clamp01((y - top) / band);
  }
  _targetY += UnitsPerPixel() * std::max(0.0f, _edgeScrollSpeedPxPerSec) * depth * Time::Delta();
}

float CameraDragVertical::BottomUiHeight() const {
  if (!_edgeScrollBottomUi) return std::max(0.0f, _edgeScrollBottomUiHeightPx);
  const engine::Canvas* canvas = engine::Canvas::Of(_edgeScrollBottomUi->Owner());
  Vector2 corners[4];
  _edgeScrollBottomUi->WorldCorners(corners);
  float low = INFINITY, high = -INFINITY;
  for (Vector2 corner : corners) {
    float y = engine::WorldToScreen(canvas ? canvas->WorldCamera() : nullptr, corner).y;
    low = std::min(low, y);
    high = std::max(high, y);
  }
  return std::max(0.0f, high - std::max(0.0f, low));  // what hangs below the screen covers nothing
}

void CameraDragVertical::Move() {
  float dt = Time::Delta();
  if (!_dragging) {
    _targetY += _inertiaVelocity * dt;
    // Never more than is left, or the speed would change sign and the camera would swing back. At
    // a decay of 12, a speed of 6 lasts half a second.
    float lost = std::min(std::abs(_inertiaVelocity), _inertiaDecay * dt);
    _inertiaVelocity -= std::copysign(lost, _inertiaVelocity);
  }
  // The target itself is clamped, so pulling past the end stores nothing that the finger would
  // have to undo first.
  _targetY = Clamp(_targetY);
  Vector3 here = _camera->Owner()->Position();
  float y = engine::SpringTo(here.y, _targetY, _smoothVelocity, _smoothTime, dt);
  _camera->Owner()->SetPosition({here.x, y, here.z});
}

}  // namespace Tarnholm
