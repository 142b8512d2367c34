/*
 * Finds the bar's slots by number, by screen point and by their centres. The methods share
 * GetTriggerSlot, which gives null for a number out of range or an unset reference. Hit tests and
 * scaling pass over such a slot, while TriggerSlotCenters gives nothing at all.
 */
#include "game/CPI_Mode4/CpiMode4SlotBarView.h"

namespace Quillora::CpiMode4 {

DESCRIBE(CpiMode4SlotBarView) {
  FIELDS(_sourceSlot, _slot1, _slot2, _slot3, _triggerBarImage);
}

CpiMode4SlotView* CpiMode4SlotBarView::GetTriggerSlot(int index) const {
  const engine::Ref<CpiMode4SlotView>* slots[] = {&_sourceSlot, &_slot1, &_slot2, &_slot3};
  return index >= 0 && index < TriggerSlotCount ? slots[index]->Get() : nullptr;
}

int CpiMode4SlotBarView::TryResolveAttachSlotByScreenPoint(engine::Vector2 screenPoint) const {
  // Starting at 1 keeps the source from being a drop target and leaves 0 free to mean none. Where
  // slots overlap, the lowest number wins.
  for (int i = 1; i < TriggerSlotCount; ++i) {
    CpiMode4SlotView* slot = GetTriggerSlot(i);
    if (slot && slot->ContainsScreenPoint(screenPoint)) return i;
  }
  return 0;
}

void CpiMode4SlotBarView::UpdateSlotScale(int activeIndex, float activeScale, float inactiveScale, float t) {
  for (int i = 0; i < TriggerSlotCount; ++i) {
    CpiMode4SlotView* slot = GetTriggerSlot(i);
    if (!slot) continue;
    const float goal = i == activeIndex ? activeScale : inactiveScale;
    slot->SetUniformScale(engine::Lerp(slot->Owner()->LocalScale().x, goal, t));
  }
}

std::optional<CpiMode4SlotBarView::Centers> CpiMode4SlotBarView::TriggerSlotCenters() const {
  const engine::SceneObject* space = _triggerBarImage ? _triggerBarImage->Owner()->Parent() : nullptr;
  Centers centers;
  for (int i = 0; i < TriggerSlotCount; ++i) {
    CpiMode4SlotView* slot = GetTriggerSlot(i);
    if (!slot || !space) return std::nullopt;
    // By way of world space into the space of the marker's parent, where the marker's local
    // position is set.
    engine::Vector3 center = slot->Owner()->ToWorld(slot->GetRect()->LocalRect().Center());
    centers[static_cast<std::size_t>(i)] = space->ToLocal(center).XY();
  }
  return centers;
}

}  // namespace Quillora::CpiMode4
