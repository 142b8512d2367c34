/*
 * Jerks a counter by punching its scale, and puts the scale back to _originalScale before and
 * after.
 */
#include "frameworks/ui/UIGlobal/UIItemAnimation/UIGlobalDoJumpTarget.h"

namespace Sorvani::UI {

using namespace engine;

DESCRIBE(UIGlobalDoJumpTarget) {
  FIELDS(_transTarget, _originalScale, _punchPower, _dur, _elasticity);
}

void UIGlobalDoJumpTarget::ResetScale() {
  if (_transTarget) _transTarget->SetLocalScale({_originalScale, _originalScale, 1});
}

Task<> UIGlobalDoJumpTarget::Play() {
  if (!_transTarget) co_return;
  // Stopped before the reset, as a running punch would write its own scale over it.
  _tweener.Kill();
  ResetScale();
  _tweener = PunchScale(_transTarget, {_punchPower, _punchPower, 0}, _dur, _elasticity, 1);
  co_await Delay(_dur);
  ResetScale();
}

void UIGlobalDoJumpTarget::OnDisable() {
  _tweener.Kill();
  ResetScale();
}

}  // namespace Sorvani::UI
