/*
 * Fills the spell slots of a battle screen from the inventory and turns taps on them into an info
 * popup or an equip. Begin stores the game and listens to the slots' Clicked event; End undoes
 * both, and without a stored game HandleClicked returns early. Refresh and
 * RefreshSpellCooldownStatuses take the game as an argument instead and share ForEach, which picks
 * the spell that a slot stands for.
 */
#include "game/Runtime/UI/Gameplay/GameplaySlots.h"

#include "engine/time/Time.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "game/Runtime/Systems/VelmoraInventorySystem.h"
#include "game/Runtime/UI/CommonIcons.h"
#include "game/Runtime/UI/Spells/VelmoraSpellInfoPopup.h"

namespace Quillora::UI {

using namespace engine;
using Orvo::UI::UIManager;

DESCRIBE(GameplaySlots) {
  FIELDS(_spellListPanel);
}

namespace {
// Asks the battle for the attack or the defense cycle, depending on the spell. Without a spell, a
// battle, a living main character or a status to report, the slot gets null, which clears a cycle
// that it still shows.
void ShowStatus(const VelmoraPrototypeGame& game, UISpellSlot& slot, const VelmoraItem* spell) {
  const VelmoraBattleManager* battle = game.BattleManager();
  SpellStatus status;
  const bool runs = spell && battle && battle->IsMainCharacterAlive() &&
                    (spell->GetIsAttackSpell() ? battle->TryGetMainAttackSpellStatus(spell, status)
                                               : battle->TryGetMainDefenseSpellStatus(spell, status));
  slot.SetRuntimeStatus(runs ? &status : nullptr);
}
}  // namespace

void GameplaySlots::Begin(VelmoraPrototypeGame& game) {
  // Takes the old listeners off first, so that a second Begin doesn't add them twice. It also
  // clears _game, so it has to run before the assignment.
  End();
  _game = &game;
  if (!_spellListPanel) return;
  for (UISpellSlot* slot : _spellListPanel->SpellSlots()) {
    if (slot) slot->Clicked.Add(this, &GameplaySlots::HandleClicked);
  }
}

void GameplaySlots::End() {
  _game = nullptr;
  _lastClickFrame = _lastClickIndex = -1;
  if (!_spellListPanel) return;
  for (UISpellSlot* slot : _spellListPanel->SpellSlots()) {
    if (slot) slot->Clicked.Remove(this, &GameplaySlots::HandleClicked);
  }
}

void GameplaySlots::HandleClicked(int index) {
  // A scene may report one tap twice.
  if (!_game || !_game->Inventory() || (_lastClickFrame == Time::Frame() && _lastClickIndex == index)) return;
  // Slot 2 reported twice in frame 500 is answered once; the same slot in frame 501 is answered
  // again.
  _lastClickFrame = Time::Frame();
  _lastClickIndex = index;
  VelmoraPrototypeGame::Item spell = _game->Inventory()->GetSlot(index);
  if (spell && _game->Inventory()->GetEquipped() && UIManager::Instance()) {
    return UIManager::ShowPopup(VelmoraSpellInfoPopup::PopupName, spell);
  }
  // Reached for an empty slot, while nothing is equipped, or when there is no UIManager to show
  // the popup.
  _game->EquipSlot(index);
}

template <class Show>
void GameplaySlots::ForEach(const VelmoraPrototypeGame& game, Show show) {
  const VelmoraInventorySystem* inventory = game.Inventory();
  if (!_spellListPanel || !inventory) return;
  VelmoraCraftResult conflict;
  VelmoraPrototypeGame::Item previewed;
  int previewedSlot = -1;
  const bool isChoosing = game.TryGetPendingCraftPreview(conflict, previewed, previewedSlot);
  const UISpellListPanel::Slots& slots = _spellListPanel->SpellSlots();
  for (int i = 0; i < UISpellListPanel::SlotCount; ++i) {
    UISpellSlot* slot = slots[static_cast<size_t>(i)];
    if (!slot) continue;
    // The previewed spell replaces only what the slot in conflict shows; the inventory isn't
    // touched.
    VelmoraPrototypeGame::Item spell =
        isChoosing && i == conflict.SlotIndex ? previewed : inventory->GetSlot(i);
    show(*slot, spell.get());
  }
}

void GameplaySlots::Refresh(const VelmoraPrototypeGame& game) {
  const Sprite* emptySlot = CommonIcons::EmptySlot();
  ForEach(game, [&](UISpellSlot& slot, const VelmoraItem* spell) {
    if (!spell) return slot.SetEmpty(emptySlot);
    slot.SetItem(spell, CommonIcons::RarityDisc(spell), CommonIcons::SpellIcon(spell));
    ShowStatus(game, slot, spell);
  });
}

void GameplaySlots::RefreshSpellCooldownStatuses(const VelmoraPrototypeGame& game) {
  ForEach(game, [&](UISpellSlot& slot, const VelmoraItem* spell) { ShowStatus(game, slot, spell); });
}

UISpellSlot* GameplaySlots::Find(int index) const {
  if (!_spellListPanel || index < 0 || index >= UISpellListPanel::SlotCount) return nullptr;
  return _spellListPanel->SpellSlots()[static_cast<size_t>(index)];
}

}  // namespace Quillora::UI
