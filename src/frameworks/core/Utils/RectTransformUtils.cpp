/*
 * Translates between nine corners and anchor points, carries positions from one canvas to another
 * and keeps elements inside their canvas. Setting and recognising a corner both go through
 * GetAnchorMinMaxByCorner, so the two agree on where a corner lies.
 */
#include "frameworks/core/Utils/RectTransformUtils.h"

#include "engine/graphics/Camera.h"

namespace Orvo {

using engine::Vector2;
using engine::Vector3;

void RectTransformUtils::SetAnchorCorner(engine::RectTransform* rTrans, AnchorCorner corner) {
  int number = static_cast<int>(corner);
  if (number < 0 || number > 8) return;
  Vector2 point = GetAnchorMinMaxByCorner(corner);
  rTrans->SetAnchors(point, point);
}

Vector2 RectTransformUtils::GetAnchorMinMaxByCorner(AnchorCorner corner) {
  int number = static_cast<int>(corner);
  return number < 0 || number > 8 ? Vector2(0.5f, 0.5f) : engine::PartOf(corner);
}

AnchorCorner RectTransformUtils::GetAnchorCorner(const engine::RectTransform* rTrans) {
  constexpr float SquaredTolerance = 1e-10f;
  for (int number = 0; number < 9; ++number) {
    auto corner = static_cast<AnchorCorner>(number);
    Vector2 point = GetAnchorMinMaxByCorner(corner);
    // Compared by squared distance, within 0.00001, for both anchors; differing anchors match no
    // corner.
    if ((rTrans->AnchorMin() - point).LengthSquared() < SquaredTolerance &&
        (rTrans->AnchorMax() - point).LengthSquared() < SquaredTolerance) {
      return corner;
    }
  }
  return AnchorCorner::MiddleCenter;
}

Vector3 RectTransformUtils::ConvertPositionBetweenTwoRectTransform(const engine::RectTransform* from,
                                                                   const engine::Camera* fromCam,
                                                                   const engine::RectTransform* to,
                                                                   const engine::Camera* toCam) {
  Vector2 pixels = engine::WorldToScreen(fromCam, from->Owner()->Position());
  // x and y come from the shared screen point, z from the target, which puts the result on its
  // plane.
  return {engine::ScreenToWorld(toCam, pixels).XY(), to->Owner()->Position().z};
}

Vector3 RectTransformUtils::KeepFullyOnScreen(const engine::RectTransform* rTrans,
                                              const engine::RectTransform* rTransCanvas, Vector3 newPos) {
  // What is larger than the canvas stays in its middle.
  Vector2 room = (rTransCanvas->SizeDelta() - rTrans->SizeDelta()) / 2;
  // For an element 300 wide on a canvas of 200, room would be -50; raised to 0, it pins x to 0 and
  // keeps the bounds of std::clamp in order.
  room = {std::max(room.x, 0.0f), std::max(room.y, 0.0f)};
  return {std::clamp(newPos.x, -room.x, room.x), std::clamp(newPos.y, -room.y, room.y), newPos.z};
}

}  // namespace Orvo
