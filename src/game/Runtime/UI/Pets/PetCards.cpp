/*
 * Fills the cards of pets and eggs and passes taps on them upwards. A card raises Clicked with its
 * pet or egg, the cell around it sends its list index instead, and the row forwards that index to
 * its own listeners. Data takes the opposite way: BindRow works out the indices and has the
 * caller's function fill the cells that have an item.
 */
#include "game/Runtime/UI/Pets/PetCards.h"

#include <algorithm>

#include "frameworks/core/Utils/Format.h"
#include "game/Runtime/UI/CommonControls.h"

namespace Quillora::UI {

using namespace engine;

DESCRIBE(UIEggWobbleEffect) {
  BASE(TweenEffect);
}
DESCRIBE(UIPetItem) {
  FIELDS(_button, _imgIcon, _imgRarity, _imgGift, _txtLevel, _txtName);
}
DESCRIBE(UIEggItem) {
  FIELDS(_button, _imgIcon, _txtName);
}
DESCRIBE(UIPetInventoryItem) {
  FIELDS(_petItem, _eggItem, _objEquipped, _objSelected, _canvasGroup);
}
DESCRIBE(UIPetInventoryRowItem) {
  FIELDS(_items);
}

// One round takes 0.45 + 0.46 + 0.9 = 1.81 s and ends upright, so the next begins without a jerk.
Tween UIEggWobbleEffect::Begin() {
  Sequence wobble;
  wobble.AppendInterval(0.45f);
  wobble.Append(TurnTo(Owner(), 10, 0.1f).SetEase(Ease::OutSine));
  wobble.Append(TurnTo(Owner(), -8, 0.14f).SetEase(Ease::InOutSine));
  wobble.Append(TurnTo(Owner(), 6, 0.1f).SetEase(Ease::InOutSine));
  wobble.Append(TurnTo(Owner(), 0, 0.12f).SetEase(Ease::OutSine));
  wobble.AppendInterval(0.9f);
  return wobble.SetLoops(-1);
}

void UIPetItem::OnWake() {
  if (!_button) _button = GetComponent<Button>();
  if (_button) _button->OnClick.Add(this, &UIPetItem::OnBtnClick);
}

// Without a pet, pictures and texts are emptied, so a reused card keeps nothing of the last one.
// Levels below 1 show as 1.
void UIPetItem::BindPet(const Pet& pet, int level) {
  _petData = pet;
  ShowSprite(_imgIcon, pet ? PetDisplay::Icon(*pet) : nullptr);
  ShowSprite(_imgRarity, pet ? PetDisplay::Frame(*pet) : nullptr);
  ShowSprite(_imgGift, pet ? PetDisplay::Gift(*pet) : nullptr);
  if (_txtLevel) _txtLevel->SetText(pet ? Orvo::Format("Lv.{0}", std::max(1, level)) : "");
  if (_txtName) _txtName->SetText(pet ? pet->GetName() : "");
}

void UIPetItem::OnBtnClick() {
  if (_petData) Clicked(_petData);
}

void UIEggItem::OnWake() {
  if (!_button) _button = GetComponent<Button>();
  if (_button) _button->OnClick.Add(this, &UIEggItem::OnBtnClick);
}

void UIEggItem::BindEgg(const std::optional<EggData>& egg, const std::string& nameText) {
  _eggData = egg;
  ShowSprite(_imgIcon, egg ? CommonIcons::Egg(egg->Id) : nullptr);
  if (_txtName) _txtName->SetText(nameText);
}

void UIEggItem::OnBtnClick() {
  if (_eggData) Clicked(*_eggData);
}

void UIPetInventoryItem::OnWake() {
  if (_petItem) _petItem->Clicked.Add(this, &UIPetInventoryItem::OnCardClick);
  if (_eggItem) _eggItem->Clicked.Add(this, &UIPetInventoryItem::OnCardClick);
}

// The card's pet or egg isn't needed here. At -1 the cell has no index yet, and the tap is
// dropped.
void UIPetInventoryItem::OnCardClick() {
  if (_itemIndex >= 0) Clicked(_itemIndex);
}

// Also clears the equipped, selected and dimmed looks, so BindSelected and SetDimmed must be
// called after a pet or egg is bound.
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

void UIPetInventoryRowItem::OnWake() {
  if (_items.empty()) {
    for (auto* cell : Owner()->GetComponentsInChildren<UIPetInventoryItem>(true)) _items.emplace_back(cell);
  }
  for (UIPetInventoryItem* cell : _items) {
    if (cell) cell->Clicked.Add(this, [this](int itemIndex) { Clicked(itemIndex); });
  }
}

// Rounds up: 10 items at 4 a row make (10 + 3) / 4 = 3 rows, and no items make none.
int UIPetInventoryRowItem::RowCount(int itemCount, int itemsPerRow) {
  itemsPerRow = std::max(1, itemsPerRow);
  return (itemCount + itemsPerRow - 1) / itemsPerRow;
}

void UIPetInventoryRowItem::BindRow(int rowIndex, int totalItemCount, int itemsPerRow,
                                    const BindItem& bindItemAtIndex) {
  // Row 2 at 4 a row starts at item 8; of 10 items it shows 8 and 9 and hides its other cells.
  int itemIndex = std::max(0, rowIndex) * std::max(1, itemsPerRow);
  for (UIPetInventoryItem* cell : _items) {
    // Counted before the null check, so a missing cell leaves a gap and the others keep their
    // items.
    const int index = itemIndex++;
    if (!cell) continue;
    cell->Owner()->SetActive(index < totalItemCount);
    if (index >= totalItemCount) continue;
    // Set before the caller's function runs, which can thus rely on ItemIndex().
    cell->SetItemIndex(index);
    bindItemAtIndex(*cell, index);
  }
}

}  // namespace Quillora::UI
