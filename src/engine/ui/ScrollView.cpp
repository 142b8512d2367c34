/*
 * Scrolls by shifting the content's anchored position and keeps no separate scroll position:
 * Offset reads it back from the rectangles, and SetOffset moves the content by the difference.
 * Drags may pull it past an end, with growing resistance, while the wheel stops there.
 * OnLateUpdate measures the speed during a drag, lets Glide use it up afterwards, and raises
 * OnMoved when the offset differs from that of the last frame.
 */
#include "engine/ui/ScrollView.h"

#include <algorithm>
#include <cmath>

#include "engine/time/Time.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"

namespace engine {

DESCRIBE(ScrollView) {
  FIELDS(_content, _viewport, _horizontal, _vertical);
}

namespace {

constexpr float KeptPerSecond = 0.135f;  // of the momentum
constexpr float SpringPerSecond = 12;    // how fast it comes back from beyond an end
constexpr float SlowestMove = 5;         // units a second; slower it stands still
constexpr float SlowestCatch = 150;      // a slower list isn't stopped by a touch but takes taps
constexpr float WheelStep = 120;

// Pulled beyond an end, the content follows less and less.
float Stretched(float beyond, float viewport) {
  if (beyond == 0 || viewport <= 0) return 0;
  float pull = std::abs(beyond);
  // The result stays below the viewport's length: in a viewport of 400, a pull of 100 gives about
  // 48 and one of 400 about 142.
  return std::copysign((1 - 1 / (pull * 0.55f / viewport + 1)) * viewport, beyond);
}

}  // namespace

RectTransform* ScrollView::Viewport() const {
  return _viewport ? _viewport.Get() : GetRect();
}

Vector2 ScrollView::Offset() const {
  if (!_content) return {};
  Rect view = Viewport()->LocalRect(), content = _content->LocalRect();
  Vector3 place = _content->Owner()->LocalPosition(), scale = _content->Owner()->LocalScale();
  // The content's local position is compared with the viewport's own rectangle, so the viewport
  // must be its parent. A left edge at -350 in a view that begins at -200 gives 150.
  return {view.x - (place.x + content.x * scale.x), place.y + content.Top() * scale.y - view.Top()};
}

void ScrollView::SetOffset(Vector2 offset) {
  if (!_content) return;
  Vector2 way = offset - Offset();
  if (!_horizontal) way.x = 0;
  if (!_vertical) way.y = 0;
  if (way == Vector2()) return;
  // The offset grows as the content goes left or up, hence the minus for x alone.
  _content->SetAnchoredPosition(_content->AnchoredPosition() + Vector2(-way.x, way.y));
}

Vector2 ScrollView::MaxOffset() const {
  if (!_content) return {};
  Vector3 scale = _content->Owner()->LocalScale();
  Vector2 rest = _content->Size() * scale.XY() - Viewport()->Size();
  return {std::max(rest.x, 0.0f), std::max(rest.y, 0.0f)};
}

Vector2 ScrollView::Beyond(Vector2 offset) const {
  Vector2 max = MaxOffset();
  // With a maximum of 600, an offset of 650 is 50 beyond and one of -30 is -30 beyond.
  Vector2 beyond{offset.x - std::clamp(offset.x, 0.0f, max.x), offset.y - std::clamp(offset.y, 0.0f, max.y)};
  return {_horizontal ? beyond.x : 0, _vertical ? beyond.y : 0};
}

float ScrollView::NormalizedPosition() const {
  Vector2 max = MaxOffset(), offset = Offset();
  float whole = _vertical ? max.y : max.x;
  return whole > 0 ? Clamp01((_vertical ? offset.y : offset.x) / whole) : 0;
}

void ScrollView::SetNormalizedPosition(float part) {
  StopMoving();
  Vector2 max = MaxOffset() * part, offset = Offset();
  SetOffset({_vertical ? offset.x : max.x, _vertical ? max.y : offset.y});
}

void ScrollView::StopMoving() {
  _velocity = {};
  Tweens::Kill(this);
}

void ScrollView::OnDisable() {
  // A drag left open would make OnBeginDrag refuse the next one.
  _dragging = false;
  StopMoving();
}

// The finger -----------------------------------------------------------------------------------------------

// A finger that stops a moving list doesn't mean the row that is under it by chance.
bool ScrollView::OnMayDrag(const PointerEvent&) {
  bool catches = _velocity.Length() > SlowestCatch;
  StopMoving();
  return catches;
}

void ScrollView::OnBeginDrag(const PointerEvent& event) {
  const Canvas* canvas = Canvas::Of(Owner());
  if (_locked || _dragging || !_content || !canvas) return;
  StopMoving();
  // From where the finger came down, so that the content doesn't lag behind it.
  _dragging = Viewport()->ScreenToLocal(event.Position - event.Delta, canvas->WorldCamera(), _dragStart);
  _dragTouch = event.TouchId;
  _offsetAtStart = Offset();
}

void ScrollView::OnDrag(const PointerEvent& event) {
  Vector2 point;
  const Canvas* canvas = Canvas::Of(Owner());
  if (!_dragging || _dragTouch != event.TouchId || !canvas) return;
  if (!Viewport()->ScreenToLocal(event.Position, canvas->WorldCamera(), point)) return;
  Vector2 way = point - _dragStart;
  // Counted from the start of the drag, not from the last event, so the resistance doesn't add up
  // and a finger that returns brings the content back with it.
  Vector2 offset = _offsetAtStart + Vector2(-way.x, way.y);
  Vector2 beyond = Beyond(offset), view = Viewport()->Size();
  SetOffset(offset - beyond + Vector2(Stretched(beyond.x, view.x), Stretched(beyond.y, view.y)));
}

void ScrollView::OnEndDrag(const PointerEvent& event) {
  if (_dragTouch == event.TouchId) _dragging = false;
}

void ScrollView::OnScroll(const PointerEvent& event) {
  if (_locked) return;
  StopMoving();
  Vector2 turn = event.Scroll * WheelStep;
  // A list that only scrolls sideways takes both directions of the wheel.
  Vector2 offset = Offset() + (_vertical ? Vector2(-turn.x, -turn.y) : Vector2(-turn.x - turn.y, 0));
  SetOffset(offset - Beyond(offset));
}

// Momentum -------------------------------------------------------------------------------------------------

void ScrollView::OnLateUpdate() {
  if (!_content) return;
  float seconds = Time::RealDelta();
  if (_dragging) {
    // Averaged: a finger's last moves are uneven.
    if (seconds > 0) {
      // At 60 frames a second the newest speed counts for a quarter; from 1/15 of a second on it
      // replaces the old one.
      _velocity = Lerp(_velocity, (Offset() - _lastOffset) / seconds, std::min(seconds * 15, 1.0f));
    }
  } else {
    Glide(seconds);
  }
  Vector2 offset = Offset();
  if (offset == _lastOffset) return;
  _lastOffset = offset;
  OnMoved();
}

void ScrollView::Glide(float seconds) {
  Vector2 offset = Offset(), beyond = Beyond(offset);
  if (beyond == Vector2() && _velocity == Vector2()) return;
  auto step = [&](float at, float outside, float& velocity) {
    if (outside != 0) {
      // Half a unit can't be seen: it is put right at once.
      velocity = 0;
      // The exponential makes the return independent of the frame rate. At 60 frames a second,
      // about 18% of the distance goes in each.
      return std::abs(outside) < 0.5f ? at - outside
                                      : at - outside * (1 - std::exp(-SpringPerSecond * seconds));
    }
    // After one second 13.5% of the speed is left, however many frames that took.
    velocity *= std::pow(KeptPerSecond, seconds);
    if (std::abs(velocity) < SlowestMove) velocity = 0;
    return at + velocity * seconds;
  };
  SetOffset({step(offset.x, beyond.x, _velocity.x), step(offset.y, beyond.y, _velocity.y)});
}

}  // namespace engine
