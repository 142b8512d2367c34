/*
 * Draws covers and cuts holes in them. The focus mask controller starts hidden; a show waits out
 * its delay, picks the hole's shape, places it, activates the cover and scales the hole, while a
 * hide scales it up again. Both go through one NewestWish, so a later call takes over from an
 * earlier one.
 */
#include "frameworks/ui/UIFocusMask.h"

#include <algorithm>

#include "frameworks/ui/UIHelpers.h"

namespace Orvo::UI {

DESCRIBE(CoverParent) {}
DESCRIBE(CutoutMaskUI) {
  BASE(engine::Image);
  FIELDS(_hole);
}

void CoverParent::Fit() {
  const engine::SceneObject* parent = Owner()->Parent();
  if (!parent || !parent->GetRect() || parent->GetRect()->Size() == _fitted) return;
  _fitted = parent->GetRect()->Size();
  // The larger ratio wins: a 1000 by 1000 picture in a 1920 by 1080 parent gets scale 1.92, so the
  // height overlaps.
  engine::Vector2 own = GetRect()->Size();
  if (own.x > 0 && own.y > 0) Owner()->SetLocalScale(std::max(_fitted.x / own.x, _fitted.y / own.y));
}

void CutoutMaskUI::Draw(engine::DrawList& list, const engine::Look& look) {
  if (!_hole) return Image::Draw(list, look);
  list.PushMask(_hole->GetSprite(), _hole->GetRect()->LocalRect(), _hole->Owner()->LocalToWorld(), true);
  Image::Draw(list, look);
  list.PopMask();
}

}  // namespace Orvo::UI

namespace Sorvani::Utils {

using namespace engine;

DESCRIBE(UIFocusMaskController) {
  FIELDS(_rTrans, _lstToggleShapes, _durSecond);
}

namespace {

constexpr float OpenScale = 200;

}  // namespace

void UIFocusMaskController::OnInstanceWake() {
  Owner()->SetActive(false);
}

Tween UIFocusMaskController::ScaleHole(Vector2 scale) {
  // The tween is bound to _rTrans, so this stops the previous scaling before two of them compete.
  Tweens::Kill(_rTrans);
  return ScaleTo(_rTrans->Owner(), Vector3(scale, 1), _durSecond).SetTarget(_rTrans);
}

Task<> UIFocusMaskController::Show(Param p, float delaySecond) {
  _newest.Begin();
  if (!co_await _newest.Wait(delaySecond)) co_return;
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
