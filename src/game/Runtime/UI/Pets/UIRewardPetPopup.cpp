/*
 * Shows new pets, either at once or jumping out of a hatching egg. OnShowing takes the pets from
 * the Param, sets the earliest closing time and starts Hatch if there is an egg to play. OnHidden
 * stops that routine.
 */
#include "game/Runtime/UI/Pets/UIRewardPetPopup.h"

#include "engine/time/Time.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Fades.h"

namespace Quillora {

using namespace engine;
using UI::Pet;
using UI::PetDisplay;
using UI::UIPetItem;

DESCRIBE(UIRewardPetRow) {
  BASE(UIRewardRow);
}
DESCRIBE(UIRewardPetPopup) {
  BASE(RewardListPopup);
  FIELDS(_egg, _shownWithPets);
}

namespace {
constexpr float ShellBreaks = 0.98f, ShellIsGone = 0.6f;  // in the egg's clip, and after that
constexpr double MayCloseAfter = 0.5;
}  // namespace

void UIRewardPetPopup::SetupItem(SceneObject& tile, int index) const {
  const Pet& pet = _pets[static_cast<size_t>(index)];
  tile.SetActive(pet != nullptr);
  if (pet) tile.GetComponent<UIPetItem>()->BindPet(pet, PetDisplay::Level(*pet));
}

void UIRewardPetPopup::OnShowing() {
  auto* param = ParameterAs<Param>();
  // TotalInfoCount and SetupItem answer from _pets, so it is filled before the base class starts
  // showing.
  _pets = param ? param->LstPets : std::vector<Pet>();
  RewardListPopup::OnShowing();
  // Has to be set before Hatch starts, which adds to it: with an egg, closing works after 0.5 +
  // 0.98 = 1.48 seconds.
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

// Takes null entries, so a part may be left unset in the list.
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
  // The list jumps 160 high and lands where it began, so its layout is the same afterwards.
  engine::RectTransform* pets = List()->GetRect();
  const Vector2 place = pets->AnchoredPosition();
  AnchorJumpTo(pets, place, 160, 1, 0.5f).SetUnscaled();
  engine::FadeTo(_egg.Get(), 0, ShellIsGone).SetEase(Ease::InCubic).SetUnscaled();
  co_await RealSeconds(ShellIsGone);
  PlaySound("pet_join");
  // Switched off once the fade of the same 0.6 seconds is over.
  _egg->Owner()->SetActive(false);
}

}  // namespace Quillora
