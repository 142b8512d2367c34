/*
 * Slides one HUD element between its shown and hidden places. Show and Hide stop the running
 * tween, return early if the element is already there, and otherwise move it, by a new tween
 * unless the hide is instant. The canvas is drawn from the start of a show and until the end of a
 * sliding hide.
 */
#include "frameworks/ui/UIGlobal/UIGlobalAnimationItem.h"

#include "frameworks/core/Utils/RectTransformUtils.h"

namespace Sorvani::UI {

using namespace engine;

DESCRIBE(UIGlobalAnimationItem) {
  FIELDS(_name, _canvas, _rTransCanvasRoot, _rTrans, _originalAnchor, _diablePos, _enablePos, _durationSecond,
         _delaySecond, _ease, _easeOverShoot, _hideDurationSecond, _hideDelaySecond, _hideEase,
         _hideEaseOverShoot, _onShown, _onHidden);
}

void UIGlobalAnimationItem::OnWake() {
  if (!_canvas) _canvas = GetComponent<Canvas>();
  if (!_rTrans) _rTrans = GetRect();
}

bool UIGlobalAnimationItem::IsAt(Vector2 place) const {
  // The squared distance is compared, so places closer than 0.00001 count as the same.
  return (_rTrans->AnchoredPosition() - place).LengthSquared() < 1e-10f;
}

Vector2 UIGlobalAnimationItem::CalculatePosition(const SettingItemInfo& setting) const {
  // From a centred anchor to a left corner, x changes by -0.5; with a root 1000 wide and
  // AnchorPos.x 50, the result is -450.
  Vector2 way = Orvo::RectTransformUtils::GetAnchorMinMaxByCorner(setting.Anchor) -
                Orvo::RectTransformUtils::GetAnchorMinMaxByCorner(_originalAnchor);
  return setting.AnchorPos + way * (_rTransCanvasRoot ? _rTransCanvasRoot->Size() : Vector2());
}

Task<> UIGlobalAnimationItem::Show(SettingItemInfo setting) {
  if (_canvas) _canvas->SetDrawn(true);
  // A hide still running would end by switching the canvas off, so it goes first.
  Tweens::Kill(_rTrans);
  Vector2 place = setting.UseCustom ? CalculatePosition(setting) : _enablePos;
  if (IsAt(place)) co_return;
  AnchorMoveTo(_rTrans, place, _durationSecond)
      .SetDelay(_delaySecond)
      .SetEase(_ease, _easeOverShoot)
      .OnComplete(this, [this] {
        if (_canvas) _canvas->SetDrawn(true);
        _onShown();
      });
  co_await Delay(_durationSecond + _delaySecond);
}

Task<> UIGlobalAnimationItem::Hide(bool instant) {
  Tweens::Kill(_rTrans);
  if (IsAt(_diablePos)) co_return;
  if (instant) {
    _rTrans->SetAnchoredPosition(_diablePos);
    if (_canvas) _canvas->SetDrawn(false);
  } else {
    AnchorMoveTo(_rTrans, _diablePos, _hideDurationSecond)
        .SetDelay(_hideDelaySecond)
        .SetEase(_hideEase, _hideEaseOverShoot)
        .OnComplete(this, [this] {
          if (_canvas) _canvas->SetDrawn(false);
          _onHidden();
        });
  }
  co_await Delay(_hideDurationSecond + _hideDelaySecond);
}

}  // namespace Sorvani::UI
