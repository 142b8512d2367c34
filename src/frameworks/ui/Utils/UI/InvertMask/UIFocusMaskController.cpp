/*
 * Moves a hole to a screen point and scales it, or scales it up to open the cover. Show and Hide
 * each begin a new wish, so a Show that is replaced during its delay never touches the hole.
 */
#include "frameworks/ui/Utils/UI/InvertMask/UIFocusMaskController.h"

#include "frameworks/ui/Utils/ScreenPlace.h"

namespace Sorvani::Utils {

using namespace engine;

namespace {
constexpr float OpenScale = 200;
}

DESCRIBE_ENUM(FocusMaskShape, Circle, Rectangle)
DESCRIBE(UIFocusMaskController) {
  FIELDS(_rTrans, _lstToggleShapes, _durSecond);
}

void UIFocusMaskController::OnInstanceWake() {
  Owner()->SetActive(false);
}

Tween UIFocusMaskController::ScaleHole(Vector2 scale) {
  Tweens::Kill(_rTrans);
  // The tween scales the object but is filed under _rTrans, where the Kill above finds it.
  return ScaleTo(_rTrans->Owner(), Vector3(scale, 1), _durSecond).SetTarget(_rTrans);
}

Task<> UIFocusMaskController::Show(Param p, float delaySecond) {
  _newest.Begin();
  if (!co_await _newest.Wait(delaySecond)) co_return;
  // The shape is an index into the toggles: Circle is 0, Rectangle 1.
  auto shape = static_cast<size_t>(p.Shape);
  if (shape >= _lstToggleShapes.size() || !_lstToggleShapes[shape]) co_return;
  _lstToggleShapes[shape]->Show();
  _rTrans->SetAnchoredPosition(Orvo::UI::AnchoredPointAt(_rTrans, p.ScreenPoint));
  Owner()->SetActive(true);
  ScaleHole(p.Scale);
  co_await _newest.Wait(_durSecond);
}

Task<> UIFocusMaskController::Hide() {
  _newest.Begin();
  ScaleHole({OpenScale, OpenScale});
  co_await _newest.Wait(_durSecond);
}

}  // namespace Sorvani::Utils
