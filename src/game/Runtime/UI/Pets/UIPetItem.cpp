/*
 * Fills a pet card, or clears it when given no pet, and passes a tap on to Clicked with the pet
 * that was bound last.
 */
#include "game/Runtime/UI/Pets/UIPetItem.h"

#include <algorithm>

#include "frameworks/core/Utils/Format.h"
#include "game/Runtime/UI/CommonIcons.h"

namespace Quillora::UI {

using namespace engine;

DESCRIBE(UIPetItem) {
  FIELDS(_button, _imgIcon, _imgRarity, _txtLevel, _txtName);
}

void UIPetItem::OnWake() {
  if (!_button) _button = GetComponent<Button>();
  if (_button) _button->OnClick.Add(this, &UIPetItem::OnBtnClick);
}

void UIPetItem::BindPet(const Pet& pet, int level) {
  _petData = pet;
  ShowSprite(_imgIcon, pet ? PetDisplay::Icon(*pet) : nullptr);
  ShowSprite(_imgRarity, pet ? PetDisplay::Frame(*pet) : nullptr);
  // A level below 1 reads as 1, so 0 gives "Lv.1"; an empty card gets no level text.
  if (_txtLevel) _txtLevel->SetText(pet ? Orvo::Format("Lv.{0}", std::max(1, level)) : "");
  if (_txtName) _txtName->SetText(pet ? PetDisplay::Name(*pet) : "");
}

void UIPetItem::OnBtnClick() {
  if (_petData) Clicked(_petData);
}

}  // namespace Quillora::UI
