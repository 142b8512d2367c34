/*
 * Anchors, places and sizes interface rectangles through thin wrappers over the engine's own
 * calls. The corner setters meet in PlaceCorner, which works out where the pivot must go and hands
 * that to SetPositionOfPivot. FullScreen and Center are put together from the small reset
 * functions further down. Rectangles are used without a null check, so callers must pass real
 * ones; AsRectTransform can return null.
 */
#include "frameworks/core/Utils/RectTransformExtensions.h"

#include "engine/graphics/Camera.h"

namespace Orvo {

using engine::Vector2;
using engine::Vector3;

void RectTransformUtils::SetAnchorCorner(engine::RectTransform* rTrans, AnchorCorner corner) {
  int number = static_cast<int>(corner);
  // A number outside the nine corners leaves the anchors untouched, although
  // GetAnchorMinMaxByCorner would answer the middle for it.
  if (number < 0 || number > 8) return;
  Vector2 point = GetAnchorMinMaxByCorner(corner);
  rTrans->SetAnchors(point, point);
}

Vector2 RectTransformUtils::GetAnchorMinMaxByCorner(AnchorCorner corner) {
  int number = static_cast<int>(corner);
  return number < 0 || number > 8 ? Vector2(0.5f, 0.5f) : engine::PartOf(corner);
}

AnchorCorner RectTransformUtils::GetAnchorCorner(const engine::RectTransform* rTrans) {
  // The square of 0.00001, so that the distance can be compared without a root and small rounding
  // errors still match.
  constexpr float SquaredTolerance = 1e-10f;
  for (int number = 0; number < 9; ++number) {
    auto corner = static_cast<AnchorCorner>(number);
    Vector2 point = GetAnchorMinMaxByCorner(corner);
    // Both anchors must lie on the same point. A stretched rectangle has two different ones and
    // falls through to MiddleCenter, so that answer alone does not prove central anchors.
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
  // Screen pixels are the space that both cameras share. The depth is lost on the way, so the
  // result takes its z from `to`.
  Vector2 pixels = engine::WorldToScreen(fromCam, from->Owner()->Position());
  return {engine::ScreenToWorld(toCam, pixels).XY(), to->Owner()->Position().z};
}

Vector3 RectTransformUtils::KeepFullyOnScreen(const engine::RectTransform* rTrans,
                                              const engine::RectTransform* rTransCanvas, Vector3 newPos) {
  // What is larger than the canvas stays in its middle.
  Vector2 room = (rTransCanvas->SizeDelta() - rTrans->SizeDelta()) / 2;
  // With a canvas 1000 wide and an element 200 wide, room is 400 and an x of 450 becomes 400.
  // Negative room is raised to 0, since std::clamp needs a lower bound that is not above the upper
  // one.
  room = {std::max(room.x, 0.0f), std::max(room.y, 0.0f)};
  return {std::clamp(newPos.x, -room.x, room.x), std::clamp(newPos.y, -room.y, room.y), newPos.z};
}

}  // namespace Orvo

namespace Orvo::RectTransformExtensions {

namespace {

constexpr Vector2 Middle{0.5f, 0.5f};

// `corner` is a point of the rectangle, 0 to 1.
void PlaceCorner(RectTransform* rect, Vector2 corner, Vector2 position) {
  // For a size of 200 by 100, a pivot in the middle and the lower left corner wanted at (10, 20),
  // the pivot goes to (10 + 100, 20 + 50) = (110, 70).
  SetPositionOfPivot(rect, position + (rect->Pivot() - corner) * rect->Size());
}

}  // namespace

Vector2 GetSize(const RectTransform* rect) {
  return rect->Size();
}
float GetWidth(const RectTransform* rect) {
  return rect->Size().x;
}
float GetHeight(const RectTransform* rect) {
  return rect->Size().y;
}
void SetSize(RectTransform* rect, Vector2 newSize) {
  rect->SetSize(newSize);
}
void SetWidth(RectTransform* rect, float newSize) {
  // The height is read back because SetSize takes both sides.
  rect->SetSize({newSize, rect->Size().y});
}
void SetHeight(RectTransform* rect, float newSize) {
  rect->SetSize({rect->Size().x, newSize});
}

void SetPositionOfPivot(RectTransform* rect, Vector2 newPos) {
  // Keeps z, so moving in the plane does not change the depth.
  rect->Owner()->SetLocalPosition({newPos, rect->Owner()->LocalPosition().z});
}
void SetLeftBottomPosition(RectTransform* rect, Vector2 newPos) {
  PlaceCorner(rect, {0, 0}, newPos);
}
void SetLeftTopPosition(RectTransform* rect, Vector2 newPos) {
  PlaceCorner(rect, {0, 1}, newPos);
}
void SetRightBottomPosition(RectTransform* rect, Vector2 newPos) {
  PlaceCorner(rect, {1, 0}, newPos);
}
void SetRightTopPosition(RectTransform* rect, Vector2 newPos) {
  PlaceCorner(rect, {1, 1}, newPos);
}

void FullScreen(RectTransform* rect, bool resetScaleToOne) {
  if (resetScaleToOne) ResetLocalScaleToOne(rect);
  // With the anchors at opposite corners of the parent, the zero size delta below means exactly
  // the parent's size.
  rect->SetAnchors({0, 0}, {1, 1});
  CenterPivot(rect);
  SizeDeltaToZero(rect);
  ResetAnchoredPosition3D(rect);
  ResetLocalPosition(rect);
}
void Center(RectTransform* rect, bool resetScaleToOne) {
  if (resetScaleToOne) ResetLocalScaleToOne(rect);
  rect->SetAnchors(Middle, Middle);
  CenterPivot(rect);
  // The zero that fills the parent in FullScreen leaves no size here, as both anchors share one
  // point.
  SizeDeltaToZero(rect);
}
void Copy(RectTransform* target, const RectTransform* from) {
  target->Owner()->SetLocalScale(from->Owner()->LocalScale());
  // Anchors and pivot go before size delta and anchored position, which are measured against them.
  // Rotation and parent are not copied.
  target->SetAnchors(from->AnchorMin(), from->AnchorMax());
  target->SetPivot(from->Pivot());
  target->SetSizeDelta(from->SizeDelta());
  target->SetAnchoredPosition3D(from->AnchoredPosition3D());
}
void SetPivotAndAnchors(RectTransform* rect, Vector2 aVec) {
  rect->SetPivot(aVec);
  rect->SetAnchors(aVec, aVec);
}

void ResetLocalScaleToOne(RectTransform* rect) {
  rect->Owner()->SetLocalScale(1);
}
void SetDefaultScale(RectTransform* rect) {
  rect->Owner()->SetLocalScale(0);
}
void AnchorMinToZero(RectTransform* rect) {
  // SetAnchors takes both anchors, so this and its three siblings read back the one they keep.
  rect->SetAnchors({0, 0}, rect->AnchorMax());
}
void AnchorMaxToOne(RectTransform* rect) {
  rect->SetAnchors(rect->AnchorMin(), {1, 1});
}
void AnchorMinToCenter(RectTransform* rect) {
  rect->SetAnchors(Middle, rect->AnchorMax());
}
void AnchorMaxToCenter(RectTransform* rect) {
  rect->SetAnchors(rect->AnchorMin(), Middle);
}
void CenterPivot(RectTransform* rect) {
  rect->SetPivot(Middle);
}
void SizeDeltaToZero(RectTransform* rect) {
  rect->SetSizeDelta({0, 0});
}
void ResetAnchoredPosition3D(RectTransform* rect) {
  rect->SetAnchoredPosition3D({0, 0, 0});
}
void ResetLocalPosition(RectTransform* rect) {
  rect->Owner()->SetLocalPosition({0, 0, 0});
}

// Accepts null and passes it on.
RectTransform* AsRectTransform(const engine::SceneObject* object) {
  return object ? object->GetRect() : nullptr;
}

}  // namespace Orvo::RectTransformExtensions
