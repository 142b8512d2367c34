#include "frameworks/core/Utils/RectTransformExtensions.h"

namespace Orvo::RectTransformExtensions {

namespace {

constexpr Vector2 Middle{0.5f, 0.5f};

// `corner` is a point of the rectangle, 0 to 1.
void PlaceCorner(RectTransform* rect, Vector2 corner, Vector2 position) {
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
  rect->SetSize({newSize, rect->Size().y});
}
void SetHeight(RectTransform* rect, float newSize) {
  rect->SetSize({rect->Size().x, newSize});
}

void SetPositionOfPivot(RectTransform* rect, Vector2 newPos) {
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
  SizeDeltaToZero(rect);
}
void Copy(RectTransform* target, const RectTransform* from) {
  target->Owner()->SetLocalScale(from->Owner()->LocalScale());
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

RectTransform* AsRectTransform(const engine::SceneObject* object) {
  return object ? object->GetRect() : nullptr;
}

}  // namespace Orvo::RectTransformExtensions
