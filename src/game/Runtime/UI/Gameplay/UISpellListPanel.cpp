/*
 * Provides the panel's eight slots, reusing those placed below the root and cloning a template for
 * the rest. SpellSlots is the way in: it runs Fill whenever a slot is missing, so callers needn't
 * wait for OnWake. Fill chooses the template, then names, orders and numbers the slots.
 */
#include "game/Runtime/UI/Gameplay/UISpellListPanel.h"

#include <fmt/format.h>

#include <algorithm>

namespace Quillora::UI {

using namespace engine;

DESCRIBE(UISpellListPanel) {
  FIELDS(_slotRoot, _templateSlot);
}

const UISpellListPanel::Slots& UISpellListPanel::SpellSlots() {
  if (!IsComplete()) Fill();
  return _spellSlots;
}

bool UISpellListPanel::IsComplete() const {
  return std::all_of(_spellSlots.begin(), _spellSlots.end(), [](const auto& slot) { return bool(slot); });
}

bool UISpellListPanel::HasValidReferences() {
  const Slots& slots = SpellSlots();
  return std::all_of(slots.begin(), slots.end(), [](const auto& slot) { return slot && slot->IsValid(); });
}

// One that is there to be copied and never shown.
bool UISpellListPanel::IsTemplateOnly(const UISpellSlot* slot) const {
  // It must be a direct child of the root, and hidden or carrying the template name. A template
  // kept elsewhere is only copied from, and Fill neither hides nor renames it.
  return slot->Owner()->Parent() == _slotRoot->Owner() &&
         (!slot->Owner()->IsActive() || slot->Name() == TemplateSlotName);
}

// The wired slot comes first if it is only a template. Next come a placed slot with the template
// name and a hidden one, then the wired slot after all, and last the first placed slot, which
// stays in use itself.
UISpellSlot* UISpellListPanel::FindTemplate(const std::vector<UISpellSlot*>& placed) const {
  if (_templateSlot && IsTemplateOnly(_templateSlot)) return _templateSlot;
  auto first = [&placed](auto matches) {
    auto found = std::find_if(placed.begin(), placed.end(), matches);
    return found == placed.end() ? nullptr : *found;
  };
  if (UISpellSlot* named = first([](UISpellSlot* s) { return s->Name() == TemplateSlotName; })) return named;
  if (UISpellSlot* hidden = first([](UISpellSlot* s) { return !s->Owner()->IsActive(); })) return hidden;
  if (_templateSlot) return _templateSlot;
  return placed.empty() ? nullptr : placed.front();
}

void UISpellListPanel::Fill() {
  if (!_slotRoot) _slotRoot = GetRect();
  if (!_slotRoot) return;
  SceneObject* root = _slotRoot->Owner();
  std::vector<UISpellSlot*> slots;
  for (SceneObject* child : root->Children()) {
    if (auto* slot = child->GetComponent<UISpellSlot>()) slots.push_back(slot);
  }
  _templateSlot = FindTemplate(slots);
  // With nothing to copy the array stays incomplete, and the next SpellSlots call tries again.
  if (!_templateSlot) return;
  const bool hidesTemplate = IsTemplateOnly(_templateSlot);
  // Taken out before counting, so it doesn't use up a place. Three visible slots and a hidden
  // template give 3 after this, and five clones make 8.
  if (hidesTemplate) std::erase(slots, _templateSlot);

  while (slots.size() < SlotCount) slots.push_back(Clone(_templateSlot.Get(), root));
  for (int i = 0; i < static_cast<int>(slots.size()); ++i) {
    UISpellSlot* slot = slots[static_cast<size_t>(i)];
    slot->Owner()->SetName(fmt::format("BtnEquipSlot{}", i + 1));
    // Clones of a hidden template may be hidden too, so the first eight are switched on here.
    // Placed slots beyond the eighth are switched off and get no index.
    slot->Owner()->SetActive(i < SlotCount);
    if (i >= SlotCount) continue;
    slot->Owner()->SetSiblingIndex(i);
    slot->SetSlotIndex(i);
    _spellSlots[static_cast<size_t>(i)] = slot;
  }
  if (!hidesTemplate) return;
  _templateSlot->Owner()->SetName(TemplateSlotName);
  _templateSlot->Owner()->SetActive(false);
  _templateSlot->Owner()->SetSiblingIndex(root->ChildCount());
}

}  // namespace Quillora::UI
