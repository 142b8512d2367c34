/*
 * Turns the position of the beat into the marker's place and brightness, the flashes and the
 * slots' sizes. Update does all of it in one call per frame, and _previousCursor links each call
 * to the one before; after Reset the next call flashes nothing. The marker's way has three legs,
 * so from 3 to 4 it stays at the end.
 */
#include "game/CPI_Mode4/CpiMode4TriggerBar.h"

#include <algorithm>
#include <cmath>

#include "engine/time/Time.h"

namespace Quillora::CpiMode4 {

using engine::Clamp01;
using engine::Vector2;
using Centers = CpiMode4SlotBarView::Centers;

DESCRIBE(CpiMode4TriggerBar) {
  FIELDS(_activeSlotScale, _inactiveSlotScale, _scaleLerpSpeed, _triggerLerpSpeed, _triggerBarStartOffsetX,
         _triggerBarEndOffsetX, _triggerBarMinAlpha, _triggerBarMaxAlpha);
}

// The part of the way that is gone in this frame, whatever the frame rate.
static float PartOfWay(float speed) {
  // Speed 16 at 60 frames a second gives 1 - exp(-16 / 60), about 0.23 of the rest of the way. Two
  // such frames go as far as one of double length.
  return 1 - std::exp(-std::max(speed, 0.01f) * engine::Time::RealDelta());
}

// How much of the way from `from` to `to` is gone at the point nearest to `at`.
static float PartAt(Vector2 from, Vector2 to, Vector2 at) {
  const Vector2 way = to - from;
  // Without any way the point counts as passed, which also avoids a division by zero.
  return way == Vector2() ? 1 : Clamp01(Vector2::Dot(way, at - from) / way.LengthSquared());
}

Vector2 CpiMode4TriggerBar::StartOf(const Centers& centers) const {
  return centers[0] + Vector2{_triggerBarStartOffsetX, 0};
}

Vector2 CpiMode4TriggerBar::EndOf(const Centers& centers) const {
  return centers[3] + Vector2{_triggerBarEndOffsetX, 0};
}

void CpiMode4TriggerBar::Update(CpiMode4SlotBarView& bar, float cursor, bool isRunning, bool immediate) {
  constexpr int count = CpiMode4SlotBarView::TriggerSlotCount;
  const int active = std::clamp(static_cast<int>(cursor), 0, count - 1);
  // A cursor that falls, as from 3.9 to 0.1, means a new round: the marker then jumps to its start
  // instead of gliding back over the slots. The small margin lets rounding errors pass.
  const bool beginsAnew = _previousCursor && cursor + 0.0001f < *_previousCursor;

  std::optional<Centers> centers = bar.TriggerSlotCenters();
  if (centers) {
    engine::SceneObject* marker = bar.TriggerBarGraphic()->Owner();
    const float highest = Clamp01(std::max(_triggerBarMinAlpha, _triggerBarMaxAlpha));
    bar.TriggerBarGraphic()->SetAlpha(isRunning ? EvaluateAlpha(*centers, cursor) : highest);
    const engine::Vector3 place = marker->LocalPosition();
    const float part = immediate || beginsAnew ? 1 : PartOfWay(_triggerLerpSpeed);
    marker->SetLocalPosition({Lerp(place.XY(), ResolveMarkerPosition(*centers, cursor), part), place.z});
  }

  // All that the beat has passed since the last frame.
  if (isRunning && !immediate && _previousCursor) {
    // Walks round from the last slot to the active one, so a long frame skips none: from 2.9 to
    // 0.1 it flashes 3, then 0. Within the same slot nothing flashes.
    for (int i = std::clamp(static_cast<int>(*_previousCursor), 0, count - 1); i != active;) {
      i = (i + 1) % count;
      if (CpiMode4SlotView* slot = bar.GetTriggerSlot(i)) slot->PlayTriggerFlash();
    }
  }
  _previousCursor = cursor;
  bar.UpdateSlotScale(active, _activeSlotScale, _inactiveSlotScale,
                      immediate ? 1 : PartOfWay(_scaleLerpSpeed));
}

// Behind the last slot it waits for the source.
Vector2 CpiMode4TriggerBar::ResolveMarkerPosition(const Centers& centers, float cursor) const {
  if (cursor < 1) return Lerp(StartOf(centers), centers[1], cursor);
  if (cursor < 2) return Lerp(centers[1], centers[2], cursor - 1);
  return Lerp(centers[2], EndOf(centers), Clamp01(cursor - 2));
}

float CpiMode4TriggerBar::EvaluateAlpha(const Centers& centers, float cursor) const {
  const auto [lowest, highest] = std::minmax({Clamp01(_triggerBarMinAlpha), Clamp01(_triggerBarMaxAlpha)});
  // The cursor at which the marker passes the source's centre. Without a start offset that is 0,
  // and the floor keeps the division below valid.
  const float bright = std::max(PartAt(StartOf(centers), centers[1], centers[0]), 0.0001f);
  // The cursor at which it passes the last slot. With slots 100 apart and an end offset of 25 this
  // is 2 + 100 / 125 = 2.8, so at 2.9 the alpha is halfway down. Without an offset it is 3, and
  // the test for 3 below comes before the division by zero.
  const float fading = 2 + PartAt(centers[2], EndOf(centers), centers[3]);
  if (cursor <= bright) return engine::Lerp(lowest, highest, cursor / bright);
  if (cursor < fading) return highest;
  return cursor >= 3 ? lowest : engine::Lerp(highest, lowest, (cursor - fading) / (3 - fading));
}

}  // namespace Quillora::CpiMode4
