/*
 * Lifts a piece of the interface to the top of its canvas while one finger drags it, then returns
 * it to its old parent, order and position.
 */
#include "game/CPI/DragHold.h"

#include "engine/ui/Canvas.h"

namespace Quillora::Cpi {

using engine::PointerEvent;
using engine::Vector2;

bool DragHold::Find(const PointerEvent& event, Vector2& place) const {
  const engine::RectTransform* sheet = _piece->Owner()->Parent()->GetRect();
  const engine::Canvas* canvas = engine::Canvas::Of(_piece->Owner());
  return sheet && canvas && sheet->ScreenToLocal(event.Position, canvas->WorldCamera(), place);
}

bool DragHold::Take(engine::RectTransform* piece, const PointerEvent& event) {
  engine::Canvas* canvas = engine::Canvas::Of(piece->Owner());
  if (_isHeld || !canvas) return false;
  _isHeld = true;
  _touchId = event.TouchId;
  _piece = piece;
  _home = piece->Owner()->Parent();
  _homePosition = piece->AnchoredPosition();
  _homeIndex = piece->Owner()->SiblingIndex();
  // The home is noted before this, since the move changes the parent and the sibling index.
  _piece->Owner()->SetParent(canvas->Owner());
  _piece->Owner()->SetSiblingIndex(canvas->Owner()->ChildCount());
  Vector2 place;
  // Taken after the move, as Find() measures in the present parent. Finger at (120, 80) and piece
  // at (100, 50) give (20, 30), which Follow() subtracts again.
  _grip = Find(event, place) ? place - _piece->AnchoredPosition() : Vector2();
  return true;
}

void DragHold::Follow(const PointerEvent& event) {
  Vector2 place;
  if (IsHeldBy(event) && _piece && Find(event, place)) _piece->SetAnchoredPosition(place - _grip);
}

void DragHold::PutBack(bool toItsPlace) {
  // Let go even if the piece or its home is gone, so that Take() can succeed again.
  _isHeld = false;
  if (!_piece || !_home) return;
  _piece->Owner()->SetParent(_home);
  _piece->Owner()->SetSiblingIndex(_homeIndex);
  if (toItsPlace) _piece->SetAnchoredPosition(_homePosition);
}

}  // namespace Quillora::Cpi
