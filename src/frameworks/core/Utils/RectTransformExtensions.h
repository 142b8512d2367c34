#pragma once

#include "engine/ui/RectTransform.h"

// Sizes and places of interface rectangles.
namespace Orvo::RectTransformExtensions {

using engine::RectTransform;
using engine::Vector2;

Vector2 GetSize(const RectTransform* rect);
float GetWidth(const RectTransform* rect);
float GetHeight(const RectTransform* rect);
// The pivot stays where it is.
void SetSize(RectTransform* rect, Vector2 newSize);
void SetWidth(RectTransform* rect, float newSize);
void SetHeight(RectTransform* rect, float newSize);

// Local positions, of the pivot or of a corner.
void SetPositionOfPivot(RectTransform* rect, Vector2 newPos);
void SetLeftBottomPosition(RectTransform* rect, Vector2 newPos);
void SetLeftTopPosition(RectTransform* rect, Vector2 newPos);
void SetRightBottomPosition(RectTransform* rect, Vector2 newPos);
void SetRightTopPosition(RectTransform* rect, Vector2 newPos);

// Fills the parent.
void FullScreen(RectTransform* rect, bool resetScaleToOne = false);
// Shrinks to the parent's centre.
void Center(RectTransform* rect, bool resetScaleToOne = false);
void Copy(RectTransform* target, const RectTransform* from);
void SetPivotAndAnchors(RectTransform* rect, Vector2 aVec);

void ResetLocalScaleToOne(RectTransform* rect);
void SetDefaultScale(RectTransform* rect);  // 0: invisible until something scales it up
void AnchorMinToZero(RectTransform* rect);
void AnchorMaxToOne(RectTransform* rect);
void AnchorMinToCenter(RectTransform* rect);
void AnchorMaxToCenter(RectTransform* rect);
void CenterPivot(RectTransform* rect);
void SizeDeltaToZero(RectTransform* rect);
void ResetAnchoredPosition3D(RectTransform* rect);
void ResetLocalPosition(RectTransform* rect);

// None for objects of the world.
RectTransform* AsRectTransform(const engine::SceneObject* object);

}  // namespace Orvo::RectTransformExtensions
