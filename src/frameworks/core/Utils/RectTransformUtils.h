#pragma once

#include "engine/ui/RectTransform.h"

namespace Orvo {

using engine::AnchorCorner;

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
