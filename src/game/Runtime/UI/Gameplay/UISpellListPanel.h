#pragma once

#include <array>

#include "game/Runtime/UI/Gameplay/UISpellSlot.h"

namespace Quillora::UI {

// The eight slots of the spell book: those that the scene has placed below its root, and copies for the
// missing ones.
class UISpellListPanel : public engine::Component {
  COMPONENT(UISpellListPanel)
public:
  static constexpr int SlotCount = 8;
  static constexpr const char* TemplateSlotName = "SpellSlotTemplate";
  using Slots = std::array<engine::Ref<UISpellSlot>, SlotCount>;

  // In order; none of them is missing unless there was nothing to copy.
  const Slots& SpellSlots();
  bool HasValidReferences();

protected:
  void OnWake() override { SpellSlots(); }

private:
  bool IsComplete() const;
  bool IsTemplateOnly(const UISpellSlot* slot) const;
  UISpellSlot* FindTemplate(const std::vector<UISpellSlot*>& placed) const;
  void Fill();

  engine::Ref<engine::RectTransform> _slotRoot;  // none: the panel itself
  engine::Ref<UISpellSlot> _templateSlot;
  Slots _spellSlots;
};

}  // namespace Quillora::UI
