#include "engine/graphics/Camera.h"

#include <algorithm>

#include "engine/app/Device.h"
#include "engine/graphics/RenderTarget.h"

namespace engine {

DESCRIBE(Camera) {
  FIELDS(_orthographicSize, _viewport, _cullingMask, _backgroundColor, _clears, _depth, _isOverlay,
         _overlays);
}

namespace {
std::vector<Camera*>& Enabled() {
  static auto& cameras = *new std::vector<Camera*>;
  return cameras;
}
}  // namespace

const std::vector<Camera*>& Camera::All() {
  return Enabled();
}

Camera* Camera::Main() {
  for (Camera* camera : Enabled()) {
    if (!camera->IsOverlay()) return camera;
  }
  return nullptr;
}

bool Camera::IsOverlay() const {
  if (_isOverlay) return true;
  return std::any_of(Enabled().begin(), Enabled().end(), [this](const Camera* base) {
    return base != this &&
           std::find(base->_overlays.begin(), base->_overlays.end(), this) != base->_overlays.end();
  });
}

void Camera::OnEnable() {
  Enabled().push_back(this);
}
void Camera::OnDisable() {
  std::erase(Enabled(), this);
}

Vector2 Camera::PictureSize() const {
  if (!_target) return Device::ScreenSize();
  return {static_cast<float>(_target->Width()), static_cast<float>(_target->Height())};
}

Rect Camera::PixelRect() const {
  Vector2 size = PictureSize();
  return {_viewport.x * size.x, _viewport.y * size.y, _viewport.width * size.x, _viewport.height * size.y};
}

float Camera::Aspect() const {
  Rect pixels = PixelRect();
  return pixels.height > 0 ? pixels.width / pixels.height : 1;
}

Rect Camera::WorldRect() const {
  Vector2 half{_orthographicSize * Aspect(), _orthographicSize}, center = Owner()->Position().XY();
  return {center.x - half.x, center.y - half.y, 2 * half.x, 2 * half.y};
}

Matrix Camera::WorldToPixels() const {
  Rect pixels = PixelRect();
  float scale = _orthographicSize > 0 ? pixels.height / (2 * _orthographicSize) : 0;
  Vector2 offset = pixels.Center() - Owner()->Position().XY() * scale;
  return {scale, 0, offset.x, 0, scale, offset.y};
}

Vector2 Camera::WorldToScreen(Vector3 point) const {
  return WorldToPixels().Apply(point.XY());
}
Vector3 Camera::ScreenToWorld(Vector2 pixels) const {
  return WorldToPixels().Inverse().Apply(pixels);
}

Vector2 Camera::WorldToViewport(Vector3 point) const {
  Rect pixels = PixelRect();
  if (pixels.width <= 0 || pixels.height <= 0) return {};
  Vector2 way = WorldToScreen(point) - Vector2{pixels.x, pixels.y};
  return {way.x / pixels.width, way.y / pixels.height};
}
Vector3 Camera::ViewportToWorld(Vector2 part) const {
  Rect pixels = PixelRect();
  return ScreenToWorld({pixels.x + part.x * pixels.width, pixels.y + part.y * pixels.height});
}

}  // namespace engine
