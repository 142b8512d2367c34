/*
 * Restyles images, texts, rectangles and objects when a tab becomes current or stops being so.
 * Enable() and Disable() both end in SetIsNormal(), which passes one flag to each element of the
 * lists; the element then picks one of its two stored values. Elements keep no record of the
 * present look, so repeating a call just sets the same values again.
 */
#include "frameworks/ui/UITab/UIQDTabFullEffect.h"

namespace Orvo::UI {

using namespace engine;

namespace {
constexpr float ResizeSeconds = 0.2f;
}

DESCRIBE(ImageEffect) {
  FIELDS(Img, NormalColor, DisableColor);
}
DESCRIBE(ImageSpriteEffect) {
  FIELDS(Img, NormalSprite, DisableSprite);
}
DESCRIBE(TextEffect) {
  FIELDS(TxtRich, NormalColor, DisableColor, HasOutline, OutNormalColor, OutDisableColor, IsDisableText);
}
DESCRIBE(RectTranformEffect) {
  FIELDS(RectTrans, LocalPosNormal, LocalPosDiable, ScaleNormal, ScaleDisable, LocalEulerAngelNormal,
         LocalEulerAngelDisable, IsResize, SizeEnable, SizeDisableble);
}
DESCRIBE(ActiveEffect) {
  FIELDS(Obj, NormalActive, DisableActive);
}
DESCRIBE(UIQDTabFullEffect) {
  BASE(UIQDTabBaseEffect);
  FIELDS(_lstImgs, _lstSpriteImgs, _lstTxts, _lstRectTrans, _lstActives);
}

void ImageEffect::SetIsNormal(bool normal) const {
  if (Img) Img->SetColor(normal ? NormalColor : DisableColor);
}

void ImageSpriteEffect::SetIsNormal(bool normal) const {
  if (Img) Img->SetSprite(normal ? NormalSprite : DisableSprite);
}

void TextEffect::SetIsNormal(bool normal) const {
  if (!TxtRich) return;
  TxtRich->SetColor(normal ? NormalColor : DisableColor);
  if (HasOutline) TxtRich->SetOutlineColor(normal ? OutNormalColor : OutDisableColor);
  if (IsDisableText) TxtRich->Owner()->SetActive(!normal);
}

void RectTranformEffect::SetIsNormal(bool normal) const {
  if (!RectTrans) return;
  RectTrans->SetAnchoredPosition(normal ? LocalPosNormal : LocalPosDiable);
  RectTrans->Owner()->SetLocalScale(normal ? ScaleNormal : ScaleDisable);
  // Only z of the Euler angles is used; x and y have no effect.
  RectTrans->Owner()->SetLocalRotation((normal ? LocalEulerAngelNormal : LocalEulerAngelDisable).z);
  if (!IsResize) return;
  // A switch within 0.2 seconds of the last finds its glide still running; ending it keeps two
  // glides from driving the size at once.
  Tweens::Kill(RectTrans);
  SizeTo(RectTrans, normal ? SizeEnable : SizeDisableble, ResizeSeconds);
}

void ActiveEffect::SetIsNormal(bool normal) const {
  if (Obj) Obj->SetActive(normal ? NormalActive : DisableActive);
}

void UIQDTabFullEffect::SetIsNormal(bool normal) {
  auto apply = [normal](const auto& elements) {
    for (const auto& element : elements) element.SetIsNormal(normal);
  };
  // The order counts where two elements set the same thing: an entry in _lstActives overrides what
  // IsDisableText did to the same object.
  apply(_lstImgs);
  apply(_lstSpriteImgs);
  apply(_lstTxts);
  apply(_lstRectTrans);
  apply(_lstActives);
}

}  // namespace Orvo::UI
