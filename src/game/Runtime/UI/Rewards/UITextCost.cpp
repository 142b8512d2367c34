/*
 * Writes a price, with the balance before it if wanted, and colours it by whether the balance
 * covers it.
 */
#include "game/Runtime/UI/Rewards/UITextCost.h"

#include "frameworks/core/Utils/Format.h"

namespace Quillora {

DESCRIBE(UITextCost) {
  FIELDS(_txtCost, _lstColors, _isShowBalance);
}

void UITextCost::Setup(double cost, double balance) {
  if (!_txtCost) return;
  _txtCost->SetText(_isShowBalance ? Orvo::Format("{0}/{1}", balance, cost) : Orvo::Format("{0}", cost));
  // A balance equal to the cost still pays.
  const size_t color = balance >= cost ? 0 : 1;
  if (color < _lstColors.size()) _txtCost->SetColor(_lstColors[color]);
}

}  // namespace Quillora
