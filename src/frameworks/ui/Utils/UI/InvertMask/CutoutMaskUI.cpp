/*
 * Draws its image under an inverted mask, taken from another image's sprite, rectangle and place;
 * without that image it draws as usual.
 */
#include "frameworks/ui/Utils/UI/InvertMask/CutoutMaskUI.h"

namespace Orvo::UI {

DESCRIBE(CutoutMaskUI) {
  BASE(engine::Image);
  FIELDS(_hole);
}

void CutoutMaskUI::Draw(engine::DrawList& list, const engine::Look& look) {
  if (!_hole) return Image::Draw(list, look);
  list.PushMask(_hole->GetSprite(), _hole->GetRect()->LocalRect(), _hole->Owner()->LocalToWorld(), true);
  Image::Draw(list, look);
  list.PopMask();
}

}  // namespace Orvo::UI
