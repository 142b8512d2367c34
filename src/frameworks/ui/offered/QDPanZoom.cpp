/*
 * Turns pan and pinch gestures into movement and size of an orthographic camera, and holds the
 * view to a rectangular area. A gesture callback scales its input, drops tiny steps, writes the
 * main camera, clamps it and then raises an event. The other cameras in the list are copies that
 * UpdateSubCameras writes from the main one. Clamping reads corners that the area computed when it
 * was enabled or started, so an area that moves or changes size later needs CalcMinMax again. Code
 * can also drive the camera through FlyTo, which the follow component calls at each update.
 */
#include "frameworks/ui/offered/QDPanZoom.h"

#include <algorithm>
#include <cmath>

#include "engine/app/Device.h"
#include "engine/tween/Tween.h"

namespace Orvo::UI {

using namespace engine;

DESCRIBE(ScreenBounding) {
  FIELDS(roomSize);
}
DESCRIBE(QDPanZoom) {
  FIELDS(_cam, _lstSubCam, _moveArea, _panSmoothForMobile, _zoomSmooth, _zoomOutMin, _zoomOutMax,
         _autoFixZoomMax, _autoSetZoomMax, _autoSetPanFollowZoom, EnableMoveArea, IsLockedPan, IsLockZoom);
}
DESCRIBE(SorvaniLockCameraFollowTransform) {
  FIELDS(PanZoom, _target, Offset);
}

namespace {

constexpr float BaseDpi = 258;
constexpr float SmallestStep = 0.01f;

}  // namespace

void ScreenBounding::CalcMinMax() {
  // With roomSize 10 by 6 and an unturned, unscaled owner at (2, 1), the corners are (-3, -2) and
  // (7, 4).
  Min = Owner()->ToWorld(roomSize * -0.5f);
  Max = Owner()->ToWorld(roomSize * 0.5f);
}

void QDPanZoom::OnEnable() {
  if (!_cam) _cam = GetComponent<Camera>();
  Listen();
}

void QDPanZoom::Listen() {
  // Both OnEnable and OnStart come here; this check keeps the callbacks from being added twice,
  // while OnStart still gets a second try if there was no event system before.
  if (_system) return;
  _system = FingerEventSystem::Instance();
  if (!_system) return;
  _system->OnPan.Add(this, &QDPanZoom::PanGestureCallback);
  _system->OnScale.Add(this, &QDPanZoom::ScaleGestureCallback);
}

void QDPanZoom::OnDisable() {
  if (!_system) return;
  _system->OnPan.Remove(this, &QDPanZoom::PanGestureCallback);
  _system->OnScale.Remove(this, &QDPanZoom::ScaleGestureCallback);
  // Lets Listen subscribe again at the next enable.
  _system = nullptr;
}

void QDPanZoom::OnStart() {
  Listen();
  _panSmooth = _panSmoothForMobile * (Device::Dpi() / BaseDpi);
  // Scaled in place, unlike the pan factor, so running this twice would apply the density twice.
  // At 516 dots per inch the factor 3 becomes 6.
  _zoomSmooth *= Device::Dpi() / BaseDpi;
  if (_autoFixZoomMax && _moveArea) _zoomOutMax = GetZoomFromBoudSize(_moveArea->roomSize);
  // This pair must be taken after the density scaling and before SetZoom below, which derives the
  // pan factor from it.
  if (_autoSetPanFollowZoom) {
    _originalPanSmooth = _panSmooth;
    _originalZoom = Zoom();
  }
  if (_autoSetZoomMax) SetZoom(_zoomOutMax);
}

float QDPanZoom::GetZoomFromBoudSize(Vector2 boundSize) {
  Vector2 screen = Device::ScreenSize();
  // The tighter side decides. An area of 8 by 10 on a screen of 2000 by 1000 gives min(5, 2) = 2:
  // a view 4 high and 8 wide.
  return std::min(boundSize.y * 0.5f, boundSize.x * screen.y / screen.x * 0.5f);
}

Rect QDPanZoom::GetOrthographicCameraBounds(const Camera* camera) {
  Vector2 screen = Device::ScreenSize();
  // The orthographic size is half the height of the view: size 5 on a screen of 2000 by 1000 shows
  // 20 by 10 with a full viewport.
  float height = 2 * camera->OrthographicSize();
  Vector2 size{screen.x / screen.y * height * camera->Viewport().width, height * camera->Viewport().height};
  Vector2 center = camera->Owner()->LocalPosition().XY();
  return {center.x - size.x / 2, center.y - size.y / 2, size.x, size.y};
}

// A touch on the interface is not meant for the world.
bool QDPanZoom::IsCovered() const {
  // Without an event system everything counts as covered, so gestures do nothing.
  return !_system || _system->IsPointerOverUIObject();
}

void QDPanZoom::PanGestureCallback(Gesture& gesture) {
  if (IsLockedPan || gesture.State() != GestureState::Executing || IsCovered()) return;
  Vector2 way = gesture.Delta() * _panSmooth;
  // Checked after scaling, and one axis that reaches the step is enough.
  if (std::abs(way.x) < SmallestStep && std::abs(way.y) < SmallestStep) return;
  SceneObject* camera = _cam->Owner();
  // The camera goes against the finger, so that the world seems to go with it.
  camera->SetPosition(camera->Position() - Vector3(way));
  ClampCamera();
  UpdateSubCameras();
  // Listeners get the way that was asked for, even if the clamp cut it short.
  OnDragEvent(way);
}

void QDPanZoom::ScaleGestureCallback(Gesture& gesture) {
  if (gesture.State() != GestureState::Executing) return;
  // A multiplier of 1 means no change. With a factor of 3, 1.1 gives 0.3, and a zoom of 4 becomes
  // 3.7, which magnifies.
  ChangeZoom((static_cast<ScaleGesture&>(gesture).ScaleMultiplier() - 1) * _zoomSmooth);
}

void QDPanZoom::ChangeZoom(float increment) {
  if (IsLockZoom || std::abs(increment) < SmallestStep || IsCovered()) return;
  // The minimum is applied last, so it wins if the two limits cross.
  SetZoom(std::max(std::min(Zoom() - increment, _zoomOutMax), _zoomOutMin));
  ClampCamera();
  OnZoomEvent(increment);
}

void QDPanZoom::SetZoom(float zoom) {
  _cam->SetOrthographicSize(zoom);
  UpdateSubCameras();
  // Computed from the original pair rather than the current factor, so rounding doesn't build up:
  // 0.015 at zoom 4 becomes 0.03 at zoom 8.
  if (_autoSetPanFollowZoom && _originalZoom > 0) _panSmooth = _originalPanSmooth * (zoom / _originalZoom);
}

void QDPanZoom::UpdateSubCameras() {
  for (const Ref<Camera>& camera : _lstSubCam) {
    if (!camera) continue;
    camera->SetOrthographicSize(Zoom());
    camera->Owner()->SetPosition(_cam->Owner()->Position());
  }
}

// A view that is larger than the area moves so far that the area stays in it.
Vector3 QDPanZoom::ClampToArea(Vector3 position) const {
  if (!_moveArea || !EnableMoveArea) return position;
  Vector2 extent = GetOrthographicCameraBounds(_cam).Size() * 0.5f;
  Matrix turn = Matrix::FromTransform({}, -Owner()->Rotation(), {1, 1});
  Vector2 low = turn.Turn(_moveArea->Min.XY()) + extent, high = turn.Turn(_moveArea->Max.XY()) - extent;
  // The bounds are sorted because std::clamp needs them in order. On an unturned axis from -5 to
  // 5, a half view of 3 allows -2 to 2. A half view of 7 gives 2 and -2, swapped to the same
  // range.
  return {std::clamp(position.x, std::min(low.x, high.x), std::max(low.x, high.x)),
          std::clamp(position.y, std::min(low.y, high.y), std::max(low.y, high.y)), position.z};
}

void QDPanZoom::ClampCamera() {
  // Not redundant with the check in ClampToArea: without it, a camera that has no area would still
  // get its z set to 0 below.
  if (!_moveArea || !EnableMoveArea) return;
  Vector3 place = ClampToArea(_cam->Owner()->Position());
  _cam->Owner()->SetPosition({place.x, place.y, 0});
}

void QDPanZoom::FlyTo(Vector3 targetWorld, bool isSmooth, float time, float offset) {
  SceneObject* camera = _cam->Owner();
  if (offset > 0 && Vector3::Distance(targetWorld, camera->LocalPosition()) < offset) return;
  if (!isSmooth) {
    camera->SetPosition(targetWorld);
    ClampCamera();
    return UpdateSubCameras();
  }

  // The way is that of an unbounded camera; this one follows it as far as it may.
  auto place = std::make_shared<Vector3>(camera->Position());
  // Both lambdas share the place, which outlives this call. Reading the clamped camera instead
  // would feed the clamp back into the way.
  auto step = [this, place](Vector3 next) {
    *place = next;
    _cam->Owner()->SetPosition(ClampToArea(next));
    UpdateSubCameras();
  };
  TweenTo(this, [place] { return *place; }, step, targetWorld, time);
}

void QDPanZoom::ZoomSmooth(float from, float to, float time, Callback<void()> cb) {
  auto zoom = std::make_shared<float>(from);
  auto step = [this, zoom](float next) {
    *zoom = next;
    SetZoom(next);
  };
  TweenTo(
      this, [zoom] { return *zoom; }, step, to, time)
      .SetEase(Ease::Linear)
      .OnComplete(this, std::move(cb));
}

void SorvaniLockCameraFollowTransform::SetTarget(SceneObject* target) {
  _target = target;
  // Without a target there is nothing to do at each update.
  SetEnabled(target != nullptr);
}

void SorvaniLockCameraFollowTransform::OnUpdate() {
  if (_target && PanZoom) PanZoom->FlyTo(_target->Position() + Offset, false);
}

}  // namespace Orvo::UI
