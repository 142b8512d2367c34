/*
 * Turns touches into a push at most 1 long and moves the handle to match. Press, drag, release and
 * disabling all end in Push, so value and picture agree.
 */
#include "TDFramework/Controllers/ScreenJoystick.h"

#include <algorithm>

#include "engine/ui/Canvas.h"

namespace TD {

using engine::Vector2;

DESCRIBE(ScreenJoystick) {
  BASE(Joystick);
  FIELDS(_handle);
}

void ScreenJoystick::Follow(const engine::PointerEvent& event) {
  const engine::RectTransform* rect = Owner()->GetRect();
  const engine::Canvas* canvas = engine::Canvas::Of(Owner());
  Vector2 local;
  if (!rect || !canvas || !rect->ScreenToLocal(event.Position, canvas->WorldCamera(), local)) return;
  const engine::Rect area = rect->LocalRect();
  // Half the width counts as 1 on both axes: in an area 200 wide, 50 right of the centre gives
  // 0.5.
  const Vector2 push = (local - area.Center()) * (2 / std::max(area.width, 1.0f));
  // Only pushes longer than 1 are shortened; weaker ones keep their strength.
  Push(push / std::max(push.Length(), 1.0f));
}

void ScreenJoystick::Push(Vector2 push) {
  _push = push;
  const engine::RectTransform* rect = Owner()->GetRect();
  if (_handle && rect) _handle->SetAnchoredPosition(push * (rect->Size().x / 2));
}

}  // namespace TD
