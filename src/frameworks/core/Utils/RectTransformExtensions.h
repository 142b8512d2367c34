#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Slider.h"

// Small helpers for interface rectangles and controls.

namespace Orvo::OrvoExtension {

// Returns a copy of the list, since children may come and go while the caller walks over it.
inline std::vector<engine::SceneObject*> GetAllChilds(const engine::SceneObject* parent) {
  return parent->Children();
}

}  // namespace Orvo::OrvoExtension

namespace Orvo {

using engine::AnchorCorner;

// Changes controls without telling their listeners, unless asked to.
namespace UISetExtensions {

inline void Set(engine::Toggle* toggle, bool value, bool sendCallback = false) {
  toggle->SetOn(value, sendCallback);
}
inline void Set(engine::Slider* slider, float value, bool sendCallback = false) {
  slider->SetValue(value, sendCallback);
}
inline void Set(engine::Dropdown* dropdown, int value) {
  dropdown->SetValue(value, false);
  dropdown->RefreshCaption();
}

}  // namespace UISetExtensions

// Interface rectangles and the nine points of their parents, cameras and the screen.
namespace RectTransformUtils {

void SetAnchorCorner(engine::RectTransform* rTrans, AnchorCorner corner);
// As a part of the parent, 0 to 1 from the lower left.
engine::Vector2 GetAnchorMinMaxByCorner(AnchorCorner corner);
// MiddleCenter unless both anchors are at another corner.
AnchorCorner GetAnchorCorner(const engine::RectTransform* rTrans);

// Where on the plane of `to` a thing is seen in the same place of the screen as `from`. The cameras are
// those of their canvases: none for the screen's own.
engine::Vector3 ConvertPositionBetweenTwoRectTransform(const engine::RectTransform* from,
                                                       const engine::Camera* fromCam,
                                                       const engine::RectTransform* to,
                                                       const engine::Camera* toCam);
// The nearest place to `newPos` at which the element, centred on the canvas, is seen whole.
engine::Vector3 KeepFullyOnScreen(const engine::RectTransform* rTrans,
                                  const engine::RectTransform* rTransCanvas, engine::Vector3 newPos);

}  // namespace RectTransformUtils

}  // namespace Orvo

namespace Orvo::RectTransformExtensions {

using engine::RectTransform;
using engine::Vector2;

// Sizes and places of interface rectangles.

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
