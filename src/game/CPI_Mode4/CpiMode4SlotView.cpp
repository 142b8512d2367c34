/*
 * Draws one slot from its token, flashes it and lets the token's picture be dragged. Show is the
 * one place that picks the look, from the source flag, the token and _isWanted. A drag first asks
 * CanBeginTokenDrag, moves the picture through _hold and then reports the drop to OnEndTokenDrag;
 * the token stays as it is until the slot is told to show another.
 */
#include "game/CPI_Mode4/CpiMode4SlotView.h"

#include <algorithm>

#include "engine/ui/Canvas.h"
#include "engine/ui/Fades.h"
#include "game/Runtime/UI/CommonIcons.h"

namespace Quillora::CpiMode4 {

using engine::Ease;
using engine::PointerEvent;

DESCRIBE(CpiMode4SlotView) {
  FIELDS(_slotIndex, _slotSource, _slotEmpty, _slotWanted, _slotFilled, _slotHasSpell, _slotHasNumber,
         _imgRarity, _imgIcon, _imgTriggerFlash, _triggerFlashPeakAlpha, _triggerFlashFadeInSeconds,
         _triggerFlashFadeOutSeconds, _triggerFlashUseUnscaledTime);
}

static void SetActive(engine::SceneObject* object, bool active) {
  if (object) object->SetActive(active);
}
static void SetActive(engine::RectTransform* rect, bool active) {
  if (rect) rect->Owner()->SetActive(active);
}

void CpiMode4SlotView::Show(bool isSource, CpiMode4SlotToken token) {
  _token = token;
  // ShowAsSource passes an Empty token too, but the source doesn't count as empty, so its flash
  // object stays on.
  const bool isEmpty = !isSource && token == CpiMode4SlotToken::Empty;
  SetActive(_slotSource, isSource);
  SetActive(_slotEmpty, isEmpty && !_isWanted);
  SetActive(_slotWanted, isEmpty && _isWanted);
  SetActive(_slotFilled, !isSource && !isEmpty);
  SetActive(_slotHasSpell, !isSource && IsElement(token));
  SetActive(_slotHasNumber, !isSource && token == CpiMode4SlotToken::Multiply3);
  if (_imgTriggerFlash) _imgTriggerFlash->Owner()->SetActive(!isEmpty);
}

void CpiMode4SlotView::ShowAsSource() {
  Show(true, CpiMode4SlotToken::Empty);
}

void CpiMode4SlotView::ApplyVisual(CpiMode4SlotToken token, const engine::Sprite* icon,
                                   const engine::Sprite* rarityFrame) {
  Show(false, token);
  UI::ShowSprite(_imgIcon, IsElement(token) ? icon : nullptr);
  UI::ShowSprite(_imgRarity, IsElement(token) ? rarityFrame : nullptr);
}

void CpiMode4SlotView::ShowWanted(bool wanted) {
  // The wish is kept while the slot is filled and shows once it is empty again. Not for the
  // source: the call below would draw it as an ordinary slot.
  _isWanted = wanted;
  Show(false, _token);
}

void CpiMode4SlotView::SetUniformScale(float scale) {
  Owner()->SetLocalScale(std::max(scale, 0.01f));
}

bool CpiMode4SlotView::ContainsScreenPoint(engine::Vector2 screenPoint) const {
  const engine::Canvas* canvas = engine::Canvas::Of(Owner());
  return GetRect()->ContainsScreenPoint(screenPoint, canvas ? canvas->WorldCamera() : nullptr);
}

// Flash ----------------------------------------------------------------------------------------------------

void CpiMode4SlotView::SetTriggerFlashAlpha(float alpha) {
  if (_imgTriggerFlash) _imgTriggerFlash->SetAlpha(engine::Clamp01(alpha));
}

void CpiMode4SlotView::PlayTriggerFlash() {
  if (!_imgTriggerFlash) return;
  // The last flash must end first, or two tweens would set the same alpha. With the default times
  // a flash lasts 0.04 + 0.12 = 0.16 seconds.
  _triggerFlashTween.Kill();
  SetTriggerFlashAlpha(0);
  engine::Sequence flash;
  flash.Append(FadeTo(_imgTriggerFlash, engine::Clamp01(_triggerFlashPeakAlpha),
                      std::max(_triggerFlashFadeInSeconds, 0.01f))
                   .SetEase(Ease::OutQuad));
  flash.Append(
      FadeTo(_imgTriggerFlash, 0, std::max(_triggerFlashFadeOutSeconds, 0.01f)).SetEase(Ease::InQuad));
  flash.SetUnscaled(_triggerFlashUseUnscaledTime);
  _triggerFlashTween = flash;
}

// Drag -----------------------------------------------------------------------------------------------------

void CpiMode4SlotView::OnBeginDrag(const PointerEvent& event) {
  if (!CanBeginTokenDrag || !CanBeginTokenDrag(_slotIndex)) return;
  // An Empty token gets the number's picture here, but Show has switched that off, so the next
  // line refuses the drag.
  engine::RectTransform* picture = IsElement(_token) ? _slotHasSpell : _slotHasNumber;
  if (picture && picture->Owner()->IsActiveInHierarchy()) _hold.Take(picture, event);
}

void CpiMode4SlotView::OnEndDrag(const PointerEvent& event) {
  // Passes over the end of a drag that was refused at its beginning.
  if (!_hold.IsHeldBy(event)) return;
  // The picture is back in its place before the listener runs, since that may draw the slot anew.
  _hold.PutBack();
  if (OnEndTokenDrag) OnEndTokenDrag(_slotIndex, event.Position);
}

void CpiMode4SlotView::OnDisable() {
  // A drag that is cut off here reports no drop. The flash goes to 0 so that the slot doesn't come
  // back half lit.
  _hold.PutBack();
  _triggerFlashTween.Kill();
  SetTriggerFlashAlpha(0);
}

}  // namespace Quillora::CpiMode4
