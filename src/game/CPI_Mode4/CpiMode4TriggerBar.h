#pragma once

#include <optional>

#include "game/CPI_Mode4/CpiMode4SlotBarView.h"

namespace Quillora::CpiMode4 {

// Shows the beat on the slot bar: a marker reaches each slot when it fires, the slot flashes and stays a
// little larger until the next. A part of the presenter. Positions of the beat go from 0 to 4.
class CpiMode4TriggerBar {
  DESCRIBED(CpiMode4TriggerBar)
public:
  void Reset() { _previousCursor.reset(); }
  // `immediate`: nothing glides there.
  void Update(CpiMode4SlotBarView& bar, float cursor, bool isRunning, bool immediate);
  // How bright the marker is.
  float EvaluateAlpha(const CpiMode4SlotBarView::Centers& centers, float cursor) const;

private:
  engine::Vector2 StartOf(const CpiMode4SlotBarView::Centers& centers) const;
  engine::Vector2 EndOf(const CpiMode4SlotBarView::Centers& centers) const;
  engine::Vector2 ResolveMarkerPosition(const CpiMode4SlotBarView::Centers& centers, float cursor) const;

  float _activeSlotScale = 1.08f, _inactiveSlotScale = 1;  // the one that fired last, and the others
  float _scaleLerpSpeed = 14, _triggerLerpSpeed = 16;
  // Where the marker's way begins and ends, from the source and the last slot.
  float _triggerBarStartOffsetX = 0, _triggerBarEndOffsetX = 0;
  float _triggerBarMinAlpha = 0.35f, _triggerBarMaxAlpha = 1;

  std::optional<float> _previousCursor;
};

}  // namespace Quillora::CpiMode4
