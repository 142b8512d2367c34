/*
 * Switches a list cell between its pet card and its egg card and turns a tap on either into the
 * cell's index. Cells are reused, so each bind first resets what the last item left behind.
 */
#include "game/Runtime/UI/Pets/UIPetInventoryItem.h"

namespace Quillora::UI {

using namespace engine;

DESCRIBE(UIPetInventoryItem) {
  FIELDS(_petItem, _eggItem, _objEquipped, _objSelected, _canvasGroup);
}

void UIPetInventoryItem::OnWake() {
  if (_petItem) _petItem->Clicked.Add(this, &UIPetInventoryItem::OnCardClick);
  if (_eggItem) _eggItem->Clicked.Add(this, &UIPetInventoryItem::OnCardClick);
}

// Both cards send their own data, which isn't needed here: the index tells the popup which item it
// was.
void UIPetInventoryItem::OnCardClick() {
  if (_itemIndex >= 0) Clicked(_itemIndex);
}

// Has to run before the marks are set, since it clears "equipped", the selection and the dimming.
void UIPetInventoryItem::ShowCard(Component* card) {
  if (_petItem) _petItem->Owner()->SetActive(card == _petItem);
  if (_eggItem) _eggItem->Owner()->SetActive(card == _eggItem);
  if (_objEquipped) _objEquipped->SetActive(false);
  BindSelected(false);
  SetDimmed(false);
}

void UIPetInventoryItem::BindPet(const Pet& pet, int level, bool isEquipped) {
  ShowCard(_petItem);
  if (_petItem) _petItem->BindPet(pet, level);
  if (_objEquipped) _objEquipped->SetActive(isEquipped);
}

void UIPetInventoryItem::BindEgg(const EggData& egg, const std::string& nameText) {
  ShowCard(_eggItem);
  if (_eggItem) _eggItem->BindEgg(egg, nameText);
}

void UIPetInventoryItem::BindSelected(bool selected) {
  for (SceneObject* mark : _objSelected) {
    if (mark) mark->SetActive(selected);
  }
}

void UIPetInventoryItem::SetDimmed(bool dimmed) {
  if (_canvasGroup) _canvasGroup->SetAlpha(dimmed ? 0.45f : 1);
}

}  // namespace Quillora::UI
