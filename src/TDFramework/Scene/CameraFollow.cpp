/*
 * Moves the camera a part of the way to its target in each late update, within limits drawn from
 * the background's corners and the view's size.
 */
#include "TDFramework/Scene/CameraFollow.h"

#include "engine/graphics/Camera.h"
#include "engine/time/Time.h"

namespace TD {

DESCRIBE(CameraFollow) {
  FIELDS(_target, _smoothSpeed, _offset, _backgroundMin, _backgroundMax, _camera, _lockX, _lockY);
}

void CameraFollow::SetCamera(engine::Camera* camera) {
  _camera = camera;
}

void CameraFollow::SetMinmax(engine::SceneObject* min, engine::SceneObject* max) {
  _backgroundMin = min;
  _backgroundMax = max;
}

void CameraFollow::OnStart() {
  // A camera that was set beforehand is kept; the one on the same object is only a fallback.
  if (!_camera) _camera = GetComponent<engine::Camera>();
}

// A background that is smaller than the view leaves no room: then the nearer limit counts.
static float KeepIn(float value, float min, float max) {
  return value < min ? min : value > max ? max : value;
}

void CameraFollow::OnLateUpdate() {
  if (!_target || !_backgroundMin || !_backgroundMax || !_camera) return;
  float halfHeight = _camera->OrthographicSize(), halfWidth = halfHeight * _camera->Aspect();
  engine::Vector3 here = Owner()->Position(), target = _target->Position() + _offset;
  engine::Vector3 min = _backgroundMin->Position(), max = _backgroundMax->Position();
  // A locked axis aims at the present position but still passes through the limits.
  float x = KeepIn(_lockX ? here.x : target.x, min.x + halfWidth, max.x - halfWidth);
  float y = KeepIn(_lockY ? here.y : target.y, min.y + halfHeight, max.y - halfHeight);
  // At speed 5 and a frame of 0.02 seconds, t is 0.1, a tenth of the remaining way. A frame of 0.3
  // seconds would give 1.5 and overshoot, hence the clamp.
  float t = engine::Clamp01(_smoothSpeed * engine::Time::Delta());
  Owner()->SetPosition({engine::Lerp(here.x, x, t), engine::Lerp(here.y, y, t), here.z});
}

}  // namespace TD
