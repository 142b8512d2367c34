#pragma once

#include <array>
#include <optional>

#include "game/CPI_Mode4/CpiMode4SlotView.h"

namespace Quillora::CpiMode4 {

// The source and three slots, with the marker that glides over them. Trigger slots count from 0, the source;
// a token's slot has the same number in both.
class CpiMode4SlotBarView : public engine::Component {
  COMPONENT(CpiMode4SlotBarView)
public:
  static constexpr int TriggerSlotCount = 4;
  using Centers = std::array<engine::Vector2, TriggerSlotCount>;

  CpiMode4SlotView* GetTriggerSlot(int index) const;
  CpiMode4SlotView* GetAttachSlot(int index) const { return index == 0 ? nullptr : GetTriggerSlot(index); }
  int TryResolveAttachSlotByScreenPoint(engine::Vector2 screenPoint) const;  // 0: none is there
  void UpdateSlotScale(int activeIndex, float activeScale, float inactiveScale, float t);

  engine::Image* TriggerBarGraphic() const { return _triggerBarImage; }
  // Where the slots are for the marker; none if one of them is missing.
  std::optional<Centers> TriggerSlotCenters() const;

private:
  engine::Ref<CpiMode4SlotView> _sourceSlot, _slot1, _slot2, _slot3;
  engine::Ref<engine::Image> _triggerBarImage;
};

}  // namespace Quillora::CpiMode4
