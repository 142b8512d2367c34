/*
 * Shows one pet with its stats and passive bonus, and moves it into or out of the team. OnShowing
 * takes the pet from the popup's parameter, and RefreshView swaps it for the owned one with the
 * same Uid before filling the labels. The button handlers work on that pet. Equipping and removing
 * ask the player data for the present state first, close the popup when they succeed, and leave it
 * open with an alert when they fail.
 */
#include "game/Runtime/UI/Pets/PetInfoPopup.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Log.h"
#include "frameworks/core/Utils/Format.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "game/Runtime/UI/Pets/PetUpgradePopup.h"

namespace Quillora::UI {

using namespace engine;
using Orvo::UI::UIManager;

DESCRIBE(PetInfoPopup) {
  BASE(UIPopup);
  FIELDS(_petItem, _txtName, _rarityNameColors, _equipped, _txtDamage, _txtHealth, _txtPassiveDesc,
         _btnUpgrade, _btnEquip, _btnRemove);
  METHODS(OnBtnUpgradeClick, OnBtnEquipClick, OnBtnRemoveClick);
}

namespace {

std::string FormatStatNumber(float value) {
  // The larger unit is tested first, since a million also passes the test for a thousand. 1500
  // becomes 1.5k.
  if (std::fabs(value) >= 1'000'000) return Orvo::Format("{0:0.##}m", value / 1'000'000);
  if (std::fabs(value) >= 1000) return Orvo::Format("{0:0.##}k", value / 1000);
  return Orvo::Format("{0:0.##}", value);
}

std::string BuildPassiveDescription(const PetPassiveData& passive) {
  if (passive.Type == PetPassiveId::None) return "";
  const std::string id = EnumName(passive.Type), percent = Orvo::Format("{0:0.##}%", passive.Bonus * 100);
  const std::string described = PetDisplay::Description(id, percent);
  // An id without a description is shown as it is, behind the percentage.
  return described.empty() ? "+" + percent + " " + id : described;
}

}  // namespace

bool PetInfoPopup::HasReferences() const {
  return _petItem && _txtName && _txtDamage && _txtHealth && _txtPassiveDesc && _btnUpgrade && _btnEquip &&
         _btnRemove;
}

void PetInfoPopup::OnInit() {
  UIPopup::OnInit();
  if (!HasReferences()) return Log::Error("PetInfoPopup is missing UI references.", this);
  // The label's own colour, read before the first pet recolours it.
  _defaultNameColor = _txtName->GetColor();
}

void PetInfoPopup::OnShowing() {
  UIPopup::OnShowing();
  _petData = PetDisplay::PlayerPets();
  auto* param = ParameterAs<PetInfoPopupParam>();
  // Checked before RefreshView, which uses the pet's Uid and the labels right away.
  if (!HasReferences() || !_petData || !param || !param->Pet) return Hide(true);
  _pet = param->Pet;
  RefreshView();
}

void PetInfoPopup::RefreshView() {
  _pet = _petData->FindOwned(_pet->Uid);
  if (!_pet) return Hide(false);  // eaten meanwhile
  _petItem->BindPet(_pet, PetDisplay::Level(*_pet));
  PetDisplay::ShowName(_txtName, PetDisplay::Rarity(*_pet), PetDisplay::Name(*_pet), _rarityNameColors,
                       _defaultNameColor);
  const PetStats stats = _pet->GetPetStats();
  _txtDamage->SetText(FormatStatNumber(stats.Damage) + " Damage");
  _txtHealth->SetText(FormatStatNumber(stats.HP) + " Health");
  _txtPassiveDesc->SetText(BuildPassiveDescription(_pet->PassiveData));
  const bool isEquipped = _petData->FindEquippedSlotByUid(_pet->Uid) >= 0;
  if (_equipped) _equipped->SetActive(isEquipped);
  // Just one of the two buttons is shown, depending on whether the pet has a slot.
  _btnRemove->Owner()->SetActive(isEquipped);
  _btnEquip->Owner()->SetActive(!isEquipped);
}

// The first free place; the first pet makes room if there is none.
int PetInfoPopup::FindEquipSlotForNewPet() const {
  for (int i = 0; i < _petData->GetUnlockedPetSlotCount(); ++i) {
    if (!_petData->GetEquippedPetAt(i)) return i;
  }
  return 0;
}

void PetInfoPopup::OnBtnUpgradeClick() {
  if (!_pet) return;
  Hide(false);
  UIManager::ShowPopup("PetUpgrade", PetUpgradePopupParam{_pet});
}

void PetInfoPopup::OnBtnEquipClick() {
  if (!_pet) return;
  // Already in the team, so equipping again could push another pet out for nothing. The view is
  // refreshed instead.
  if (_petData->FindEquippedSlotByUid(_pet->Uid) >= 0) return RefreshView();
  if (!_petData->Equip(*_pet, FindEquipSlotForNewPet())) {
    return UIManager::ShowAlert("Cannot equip this pet.", Orvo::UI::AlertType::Error);
  }
  PlaySound("equip");
  Hide(false);
}

void PetInfoPopup::OnBtnRemoveClick() {
  if (!_pet) return;
  // Nothing to remove any more, so only the buttons are put right.
  if (_petData->FindEquippedSlotByUid(_pet->Uid) < 0) return RefreshView();
  if (!_petData->Unequip(_pet->Uid)) {
    return UIManager::ShowAlert("Cannot remove this pet.", Orvo::UI::AlertType::Error);
  }
  Hide(false);
}

}  // namespace Quillora::UI
