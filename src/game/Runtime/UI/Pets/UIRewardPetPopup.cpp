#include "game/Runtime/UI/Pets/UIRewardPetPopup.h"

#include "engine/time/Time.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Fades.h"
#include "game/Runtime/UI/Pets/UIPetInventoryRowItem.h"

namespace Quillora {

using namespace engine;
using UI::Pet;
using UI::PetDisplay;
using UI::UIPetItem;

DESCRIBE(UIRewardPetRow) {
  FIELDS(_uiPopup, _lstItems, _gridLayoutGroup);
}
DESCRIBE(UIRewardPetPopup) {
  BASE(UIPopup);
  FIELDS(_scroll, _rowTemplate, _egg, _shownWithPets);
}

namespace {
constexpr float ShellBreaks = 0.98f, ShellIsGone = 0.6f;  // in the egg's clip, and after that
constexpr double MayCloseAfter = 0.5;
}  // namespace

void UIRewardPetRow::Setup(int rowIndex) {
  if (!_uiPopup) return;
  if (_gridLayoutGroup) {
    _gridLayoutGroup->SetChildAlignment(ItemCount() < _uiPopup->PetCount() ? AnchorCorner::MiddleLeft
                                                                           : AnchorCorner::MiddleCenter);
  }
  int index = rowIndex * ItemCount();
  for (UIPetItem* card : _lstItems) {
    const Pet pet = _uiPopup->GetPetByIndex(index++);
    card->Owner()->SetActive(pet != nullptr);
    if (pet) card->BindPet(pet, PetDisplay::Level(*pet));
  }
}

void UIRewardPetPopup::OnInit() {
  UIPopup::OnInit();
  _scroll->Init(0, this, [this](RecyclingList& list, int row) { return GetItemByIndex(list, row); });
}

void UIRewardPetPopup::OnShowing() {
  UIPopup::OnShowing();
  auto* param = ParameterAs<Param>();
  _pets = param ? param->LstPets : std::vector<Pet>();
  if (_scroll->Count() == RowCount()) {
    _scroll->RefreshShownRows();
  } else {
    _scroll->SetCount(RowCount(), true);
  }
  _mayCloseAt = Time::RealNow() + MayCloseAfter;
  const bool hatches = _egg && param && param->HatchedFrom != EggRarity::None;
  ShowPets(!hatches);
  if (_egg) _egg->Owner()->SetActive(hatches);
  if (hatches) _hatching = StartRoutine(Hatch(param->HatchedFrom));
}

void UIRewardPetPopup::OnHidden() {
  UIPopup::OnHidden();
  StopRoutine(_hatching);
}

void UIRewardPetPopup::OnCloseClick() {
  if (Time::RealNow() >= _mayCloseAt) UIPopup::OnCloseClick();
}

bool UIRewardPetPopup::OnBackClick() {
  OnCloseClick();
  return true;
}

void UIRewardPetPopup::ShowPets(bool isShown) {
  for (SceneObject* part : _shownWithPets) {
    if (part) part->SetActive(isShown);
  }
}

Routine UIRewardPetPopup::Hatch(EggRarity rarity) {
  _mayCloseAt += ShellBreaks;
  _egg->Player().SetSkins({EnumName(rarity)});
  _egg->Player().Play("hatch");
  _egg->SetAlpha(1);
  PlaySound("egg_wobble");
  co_await RealSeconds(ShellBreaks);

  PlaySound("egg_hatch");
  ShowPets(true);
  for (SceneObject* part : _shownWithPets) {
    ScaleTo(part, 1, 0.5f).SetFrom(0.1f).SetEase(Ease::OutBack).SetUnscaled();
  }
  engine::RectTransform* pets = _scroll->GetRect();
  const Vector2 place = pets->AnchoredPosition();
  AnchorJumpTo(pets, place, 160, 1, 0.5f).SetUnscaled();
  engine::FadeTo(_egg.Get(), 0, ShellIsGone).SetEase(Ease::InCubic).SetUnscaled();
  co_await RealSeconds(ShellIsGone);
  PlaySound("pet_join");
  _egg->Owner()->SetActive(false);
}

int UIRewardPetPopup::RowCount() const {
  return UI::UIPetInventoryRowItem::RowCount(PetCount(), _rowTemplate ? _rowTemplate->ItemCount() : 1);
}

Pet UIRewardPetPopup::GetPetByIndex(int index) const {
  return index >= 0 && index < PetCount() ? _pets[static_cast<size_t>(index)] : nullptr;
}

RecyclingList::Row* UIRewardPetPopup::GetItemByIndex(RecyclingList& list, int rowIndex) {
  RecyclingList::Row* row = _rowTemplate ? list.NewRow(_rowTemplate->Name()) : nullptr;
  if (row) row->Object->GetComponent<UIRewardPetRow>()->Setup(rowIndex);
  return row;
}

}  // namespace Quillora
