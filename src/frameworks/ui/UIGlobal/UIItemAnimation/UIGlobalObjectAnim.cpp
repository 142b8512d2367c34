/*
 * Takes a pooled reward object through one run: icon and text are set, it waits unseen, flies and
 * is switched off, which hands it back to its pool. Derived classes supply the flight in RunAnim.
 */
#include "frameworks/ui/UIGlobal/UIItemAnimation/UIGlobalObjectAnim.h"

#include "engine/ui/Canvas.h"
#include "frameworks/core/Utils/Format.h"

namespace Sorvani::UI {

using namespace engine;

DESCRIBE(UIGlobalObjectAnim) {
  FIELDS(_uiIcon, _txtQuatity, _txtNegativeQuatity);
}

void UIGlobalObjectAnim::Setup(const Param& param) {
  if (_uiIcon) {
    if (param.EnableIcon && param.CustomSprite) {
      _uiIcon->Setup(param.CustomSprite);
    } else if (param.EnableIcon && param.Info) {
      _uiIcon->Setup(param.Info->Id, param.Info->ItemType);
    }
    if (param.EnableIcon) IconImage()->Owner()->SetLocalScale({param.IconScale, param.IconScale, 1});
    _uiIcon->Owner()->SetActive(param.EnableIcon);
  }
  // Both texts start empty and both are written, so nothing stays from an earlier run. A quantity
  // of 5 puts "+5" in the first, -3 puts "-3" in the second, and 0 goes to the second too.
  std::string positive, negative;
  if (param.EnableText && param.CustomTxt) {
    positive = *param.CustomTxt;
  } else if (param.EnableText && param.Info) {
    double quantity = param.Info->Quantity;
    (quantity > 0 ? positive : negative) = Orvo::Format(quantity > 0 ? "+{0}" : "{0}", quantity);
  }
  if (_txtQuatity) _txtQuatity->SetText(positive);
  if (_txtNegativeQuatity) _txtNegativeQuatity->SetText(negative);
}

// It is active from the moment its pool gave it out, so that the pool knows it is in use.
void UIGlobalObjectAnim::SetVisible(bool visible) {
  Owner()->GetOrAddComponent<CanvasGroup>()->SetAlpha(visible ? 1 : 0);
}

Task<> UIGlobalObjectAnim::Play(Param param) {
  Setup(param);
  SetVisible(false);
  if (param.Delay > 0) co_await Delay(param.Delay);
  Owner()->SetActive(true);
  SetVisible(true);
  co_await RunAnim(std::move(param));
  Owner()->SetActive(false);
}

}  // namespace Sorvani::UI
