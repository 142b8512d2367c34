/*
 * Puts a tooltip's frame at a screen point, scales it in and out, and holds the content inside.
 * Show and Hide share one tween and kill the running one before starting their own, so two never
 * pull at the same scale.
 */
#include "frameworks/ui/UITooltip/UITooltipPosition.h"

#include "frameworks/core/Utils/RectTransformExtensions.h"
#include "frameworks/ui/UITooltip/UITooltipContent.h"
#include "frameworks/ui/Utils/ScreenPlace.h"

namespace Sorvani::UI {

using namespace engine;

DESCRIBE(UITooltipPosition) {
  FIELDS(_qdToggle, _rTrans, _rTransContent, _objBackground, _fromScale, _toScale, _duration);
}

void UITooltipPosition::Show(const PosSetting& setting) {
  _tweener.Kill();
  Orvo::RectTransformExtensions::SetSize(_rTransContent, setting.Size);
  if (_objBackground) _objBackground->SetActive(setting.EnableBg);
  _rTrans->SetAnchoredPosition(Orvo::UI::AnchoredPointAt(_rTrans, setting.ScreenPoint));
  _qdToggle->Show();
  // With the defaults it grows from 0.3 to 1 in half a second, going a little beyond 1 before it
  // settles.
  _rTrans->Owner()->SetLocalScale({_fromScale, _fromScale, 1});
  _tweener = ScaleTo(_rTrans->Owner(), _toScale, _duration).SetEase(Ease::OutBack);
}

void UITooltipPosition::AttachContent(UITooltipContent* content) {
  RectTransform* rect = content->RTrans();
  rect->Owner()->SetParent(_rTransContent->Owner(), false);
  rect->Owner()->SetLocalScale(1);
  // Anchors in the parent's corners with no offset and no extra size make the content follow
  // _rTransContent, whatever size Show gives that.
  rect->SetAnchors({0, 0}, {1, 1});
  rect->SetAnchoredPosition({});
  rect->SetSizeDelta({});
}

void UITooltipPosition::Hide() {
  _tweener.Kill();
  _tweener = ScaleTo(_rTrans->Owner(), _fromScale, _duration).OnComplete(this, [this] {
    // Only at the end, so that the frame is still seen while it shrinks.
    _qdToggle->SetVisible(false);
  });
}

}  // namespace Sorvani::UI
