/*
 * Places an interface element where the camera shows a followed object. Each update compares the
 * target, its position and the camera's position and size with the values of the last placement,
 * and a difference places the element anew; the canvas mode then decides which coordinates it is
 * given.
 */
#include "frameworks/ui/UICanvas/UIFollowTarget.h"

#include "engine/app/Device.h"

namespace Orvo::UI {

using namespace engine;

DESCRIBE(UIFollowTarget) {
  FIELDS(_cam, target, canvas, offset);
}

namespace {
bool AreEqual(Vector3 a, Vector3 b) {
  return (a - b).LengthSquared() < 1e-10f;
}
}  // namespace

void UIFollowTarget::OnStart() {
  if (!canvas) canvas = Owner()->Parent() ? Canvas::Of(Owner()->Parent()) : nullptr;
}

void UIFollowTarget::SetFollowTarget(SceneObject* newTarget) {
  target = newTarget;
  Follow();
}

CanvasMode UIFollowTarget::CanvasRenderMode() const {
  return canvas ? canvas->Mode() : CanvasMode::World;
}

void UIFollowTarget::Follow() {
  if (!target || !canvas || !_cam) return;
  Vector3 position = target->Position(), cameraPosition = _cam->Owner()->Position();
  // OnDisable clears _oldTarget, so the first update after enabling places the element even if
  // nothing moved.
  if (_oldTarget == target && AreEqual(position, _oldTargetPos) && AreEqual(cameraPosition, _oldCameraPos) &&
      _oldCameraSize == _cam->OrthographicSize()) {
    return;
  }
  _oldTarget = target;
  _oldTargetPos = position;
  _oldCameraPos = cameraPosition;
  _oldCameraSize = _cam->OrthographicSize();
  position += offset;
  switch (CanvasRenderMode()) {
    case CanvasMode::Overlay:
      Owner()->SetPosition(_cam->WorldToScreen(position));
      return;
    case CanvasMode::Camera:
      Owner()->SetLocalPosition(GetScreenPosition(position, canvas, _cam));
      return;
    case CanvasMode::World:
      Owner()->SetPosition(position);
      return;
  }
}

Vector3 UIFollowTarget::GetScreenPosition(Vector3 targetPos, const Canvas* canvas, const Camera* cam) {
  // On a screen 1000 wide, x 750 becomes 0.75, then 0.25 from the centre; on a canvas 800 wide
  // that is 200.
  Vector2 part =
      cam->WorldToScreen(targetPos) * Vector2(1 / Device::ScreenSize().x, 1 / Device::ScreenSize().y);
  return Vector3((part - Vector2(0.5f, 0.5f)) * canvas->GetRect()->Size());
}

}  // namespace Orvo::UI
