/*
 * Runs two popups. One shows new pets, after a hatching clip if they come from an egg; the other
 * shows a single egg and takes it through nest, wait, paid skip and hatching. The egg popup keeps
 * a copy of the egg and a slot index, and RefreshView renews both from the player's pets, derives
 * the state and passes it to the controls. That happens on showing, about every 0.2 s while shown,
 * and after a tap that changed something. A successful hatching opens the reward popup with the
 * pet and the egg's rarity.
 */
#include "game/Runtime/UI/Pets/EggInfoAndRewardPet.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/time/Time.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Fades.h"
#include "frameworks/core/Utils/Format.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "game/Runtime/Config/PetTables.h"
#include "game/Runtime/Data/VelmoraUtils.h"
#include "game/Runtime/PlayerData/VelmoraPlayerDataManager.h"
#include "game/Runtime/PlayerData/VelmoraPlayerPet.h"
#include "game/Runtime/Systems/Advice.h"
#include "game/Runtime/Systems/VelmoraPrototypeGame.h"
#include "game/Runtime/UI/CommonControls.h"
#include "game/Runtime/UI/Pets/PetDisplay.h"
#include "game/Runtime/UI/Popups.h"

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

// In seconds of real time: the pets appear at 0.98 and the egg's object goes at 0.98 + 0.6 = 1.58.
constexpr float ShellBreaks = 0.98f, ShellIsGone = 0.6f;  // in the egg's clip, and after that
constexpr double MayCloseAfter = 0.5;

}  // namespace

// A null pet hides its tile instead of being skipped, so tile and pet keep the same index. The
// index must be below TotalInfoCount().
void UIRewardPetPopup::SetupItem(SceneObject& tile, int index) const {
  const Pet& pet = _pets[static_cast<size_t>(index)];
  tile.SetActive(pet != nullptr);
  if (pet) tile.GetComponent<UIPetItem>()->BindPet(pet, VelmoraPlayerPet::GetLevel(*pet));
}

void UIRewardPetPopup::OnShowing() {
  auto* param = ParameterAs<Param>();
  // Set before the base call, so that TotalInfoCount and SetupItem already answer for the new
  // pets.
  _pets = param ? param->LstPets : std::vector<Pet>();
  RewardListPopup::OnShowing();
  // Has to be set before Hatch starts, which adds the length of its clip to it.
  _mayCloseAt = Time::RealNow() + MayCloseAfter;
  const bool hatches = _egg && param && param->HatchedFrom != EggRarity::None;
  ShowPets(!hatches);
  if (_egg) _egg->Owner()->SetActive(hatches);
  if (hatches) _hatching = StartRoutine(Hatch(param->HatchedFrom));
}

void UIRewardPetPopup::OnHidden() {
  UIPopup::OnHidden();
  // A hatching cut short would otherwise go on with its sounds and could switch off the egg of a
  // later showing.
  StopRoutine(_hatching);
}

void UIRewardPetPopup::OnCloseClick() {
  if (Time::RealNow() >= _mayCloseAt) UIPopup::OnCloseClick();
}

// The result is true even while OnCloseClick still holds the popup open.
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
  // The half second now counts from the pets' appearance: closing works from 0.5 + 0.98 = 1.48 s
  // on.
  _mayCloseAt += ShellBreaks;
  // The skin is picked by the enumerator's name, so the two must be renamed together.
  _egg->Player().SetSkins({EnumName(rarity)});
  _egg->Player().Play("hatch");
  // The last hatching left the shell faded to 0.
  _egg->SetAlpha(1);
  PlaySound("egg_wobble");
  co_await RealSeconds(ShellBreaks);

  PlaySound("egg_hatch");
  ShowPets(true);
  for (SceneObject* part : _shownWithPets) {
    ScaleTo(part, 1, 0.5f).SetFrom(0.1f).SetEase(Ease::OutBack).SetUnscaled();
  }
  engine::RectTransform* pets = List()->GetRect();
  // The jump ends where it starts, so the list hops and comes back to its own place.
  const Vector2 place = pets->AnchoredPosition();
  AnchorJumpTo(pets, place, 160, 1, 0.5f).SetUnscaled();
  // Fades for as long as the wait below, so the shell is invisible when its object is switched
  // off.
  engine::FadeTo(_egg.Get(), 0, ShellIsGone).SetEase(Ease::InCubic).SetUnscaled();
  co_await RealSeconds(ShellIsGone);
  PlaySound("pet_join");
  _egg->Owner()->SetActive(false);
}

}  // namespace Quillora

namespace Quillora::UI {

using namespace engine;
using Orvo::UI::AlertType;
using Orvo::UI::UIManager;

DESCRIBE(EggInfoPopup) {
  BASE(UIPopup);
  FIELDS(_eggItem, _readyWobble, _objNest, _txtName, _rarityNameColors, _txtDescription, _txtNoNest,
         _objProgressRoot, _sldProgress, _txtState, _txtRemainTime, _btnIncubate, _btnSkip, _btnHatch,
         _btnDone, _txtSkipCost);
  METHODS(OnBtnIncubateClick, AskToSkip, OnBtnSkipClick, OnBtnHatchClick);
}

namespace {

constexpr double RefreshInterval = 0.2;
constexpr int SecondsPerGem = 360;

// Eggs are told apart by hours and minutes: no days, and seconds only below a minute.
std::string FormatHatchTime(int seconds) {
  if (seconds < 60) return VelmoraUtils::FormatDuration(static_cast<float>(seconds));
  // Both divisions round down: 119 s gives "1m", 3600 s "1h" and 5400 s "1h 30m".
  const int hours = seconds / 3600, minutes = seconds % 3600 / 60;
  if (hours == 0) return Orvo::Format("{0}m", minutes);
  return minutes > 0 ? Orvo::Format("{0}h {1}m", hours, minutes) : Orvo::Format("{0}h", hours);
}

// Rounds up, so a started block of 360 s costs a whole gem: 360 s cost 1, 361 s cost (361 + 359) /
// 360 = 2, and 0 s cost nothing.
int ComputeSkipCost(int64_t remaining) {
  return static_cast<int>((remaining + SecondsPerGem - 1) / SecondsPerGem);
}

VelmoraCurrency& Gems() {
  return *VelmoraPlayerDataManager::Instance()->Gem();
}

}  // namespace

// These are the controls used below without a null check; the others are optional and tested at
// each use. A new control belongs here if it is used untested.
bool EggInfoPopup::HasReferences() const {
  return _eggItem && _txtName && _txtDescription && _btnIncubate && _btnSkip && _btnHatch;
}

void EggInfoPopup::OnInit() {
  UIPopup::OnInit();
  if (!HasReferences()) return Log::Error("EggInfoPopup is missing UI references.", this);
  _defaultNameColor = _txtName->GetColor();
}

void EggInfoPopup::OnShowing() {
  UIPopup::OnShowing();
  _petData = PetDisplay::PlayerPets();
  // The popup opens with either its own param or a bare EggData; the latter brings no slot.
  auto* param = ParameterAs<EggInfoPopupParam>();
  auto* egg = param ? &param->Egg : ParameterAs<EggData>();
  if (!HasReferences() || !_petData || !egg) return Hide(true);
  _egg = *egg;
  _slotIndex = param ? param->IncubatingSlotIndex : -1;
  // Still negative after this, the slot means that the egg lies in the list.
  if (_slotIndex < 0) _slotIndex = _petData->FindIncubatingSlotByEgg(_egg.Uid);
  RefreshView();
}

void EggInfoPopup::OnUpdate() {
  if (VisibilityState() != Orvo::UI::VisibilityState::Shown) return;
  // RefreshView moves this time on itself, so a refresh after a tap also puts off the next regular
  // one.
  if (Time::RealNow() >= _nextRefreshAt) RefreshView();
}

// Where it is now: in its nest, in the list, or nowhere any more.
bool EggInfoPopup::ResolveCurrentEggReference() {
  // The nest comes first: whatever egg the slot holds is taken. A slot of -1 is passed too and has
  // to yield none.
  if (const std::optional<EggData> held = _petData->GetIncubatingEggAt(_slotIndex)) {
    _egg = *held;
    return true;
  }
  _slotIndex = -1;
  std::vector<EggData> owned;
  _petData->GetEggsOwned(owned);
  // A blank Uid matches the first egg owned; otherwise case and outer blanks don't count.
  auto found = std::find_if(owned.begin(), owned.end(), [this](const EggData& egg) {
    return IsBlank(_egg.Uid) || SameIgnoringCase(Trim(egg.Uid), Trim(_egg.Uid));
  });
  if (found == owned.end()) return false;
  _egg = *found;
  return true;
}

void EggInfoPopup::RefreshView() {
  _nextRefreshAt = Time::RealNow() + RefreshInterval;
  if (!ResolveCurrentEggReference()) return Hide(false);
  const ConfigPetEggRecord* record = PetHatching::FindRecord(_egg);
  const int64_t remaining = PetDisplay::RemainingSeconds(_egg);
  _currentSkipCost = ComputeSkipCost(remaining);
  // The slot decides first, then the time: without a nest it is Incubate even at 0 s; in a nest,
  // 720 s left is InProgress for 2 gems and 0 s is Complete. State and cost must be set before the
  // Bind calls, which read them.
  _state = _slotIndex < 0   ? EggInfoState::Incubate
           : remaining <= 0 ? EggInfoState::Complete
                            : EggInfoState::InProgress;
  BindHeader(record);
  BindProgress(remaining, record);
  BindAction();
}

void EggInfoPopup::BindHeader(const ConfigPetEggRecord* record) {
  const std::string name = _egg.GetName();
  // An egg without a record passes for Common, with a hatch time of 0.
  const EggRarity rarity = record ? record->Rarity : EggRarity::Common;
  _eggItem->BindEgg(_egg, name);
  for (SceneObject* half : _objNest) {
    if (half) half->SetActive(_state != EggInfoState::Incubate);
  }
  if (_readyWobble) _readyWobble->SetEnabled(_state == EggInfoState::Complete);
  PetDisplay::ShowName(_txtName, rarity, name, _rarityNameColors, _defaultNameColor);
  const std::string duration = FormatHatchTime(record ? record->HatchTime : 0);
  const std::string described = PetDisplay::Description(std::string(Trim(_egg.Id)), duration);
  // The egg's own description wins; without one, 5400 s and Common give "1h 30m to hatch for a
  // random Common pet!".
  _txtDescription->SetText(
      described.empty() ? Orvo::Format("{0} to hatch for a random {1} pet!", duration, EnumName(rarity))
                        : described);
}

void EggInfoPopup::BindProgress(int64_t remaining, const ConfigPetEggRecord* record) {
  const bool isShown = _state != EggInfoState::Incubate, isComplete = _state == EggInfoState::Complete;
  if (_objProgressRoot) _objProgressRoot->SetActive(isShown);
  if (_txtState) _txtState->Owner()->SetActive(isShown);
  if (!isShown) return;
  if (_sldProgress) {
    // At least 1, so there is no division by zero. With 900 of 3600 s left the bar stands at 1 -
    // 0.25 = 0.75.
    const float whole = static_cast<float>(std::max(1, record ? record->HatchTime : 1));
    _sldProgress->SetLimits(0, 1, false);
    _sldProgress->SetValue(isComplete ? 1 : 1 - static_cast<float>(remaining) / whole);
  }
  if (_txtState) _txtState->SetText(isComplete ? "Complete" : "Hatch in progress");
  if (_txtRemainTime) _txtRemainTime->SetText(isComplete ? "Complete" : PetDisplay::FormatRemain(remaining));
}

void EggInfoPopup::BindAction() {
  _btnIncubate->Owner()->SetActive(_state == EggInfoState::Incubate);
  const bool hasNest = _petData->GetFirstAvailableIncubatingSlot() >= 0;
  _btnIncubate->SetInteractable(hasNest);
  if (_txtNoNest) _txtNoNest->Owner()->SetActive(_state == EggInfoState::Incubate && !hasNest);
  if (!hasNest) TellOfFullNests();
  _btnSkip->Owner()->SetActive(_state == EggInfoState::InProgress);
  _btnHatch->Owner()->SetActive(_state == EggInfoState::Complete);
  if (_btnDone) _btnDone->Owner()->SetActive(_state == EggInfoState::InProgress);
  // The purse is read at each refresh, so gems gained or spent elsewhere reach the label too.
  if (_txtSkipCost) _txtSkipCost->Setup(_currentSkipCost, static_cast<double>(Gems().Value()));
}

void EggInfoPopup::TellOfFullNests() {
  VelmoraPrototypeGame* game = VelmoraPrototypeGame::Instance();
  if (!_txtNoNest || !game) return;
  const std::vector<EggData> food = Chances(*game).EggsToEat();
  // Compared by Id, not Uid: eggs that share an Id get the same advice.
  _txtNoNest->SetText(std::ranges::find(food, _egg.Id, &EggData::Id) != food.end()
                          ? "More eggs than nests? Pets eat them: tap one of your team, then Upgrade!"
                          : "Your nests are full. This one waits for its turn.");
}

void EggInfoPopup::OnBtnIncubateClick() {
  if (!_petData) return;
  // Asked again at the tap, as the button may show a state up to 0.2 s old.
  const int slot = _petData->GetFirstAvailableIncubatingSlot();
  if (slot < 0) return UIManager::ShowAlert("No available incubating slot.", AlertType::Error);
  if (!_petData->TryIncubateEgg(slot, _egg)) {
    return UIManager::ShowAlert("Cannot incubate this egg.", AlertType::Error);
  }
  // Must come before RefreshView, which with -1 would search only the list and hide the popup if
  // the egg has left it.
  _slotIndex = slot;
  // Skip takes the place of Incubate now; the guard hears of it before the buttons change, and
  // both skip handlers ask it.
  _skipGuard.ButtonHasChanged();
  RefreshView();
  PlaySound("egg_wobble");
  PunchScale(_eggItem->Owner(), {0.12f, -0.12f, 0}, 0.5f, 5, 0.7f).SetUnscaled();
}

void EggInfoPopup::AskToSkip() {
  if (_skipGuard.IsMeant()) SpendGems(_currentSkipCost, {this, [this] { OnBtnSkipClick(); }});
}

void EggInfoPopup::OnBtnSkipClick() {
  if (!_petData || !_skipGuard.IsMeant()) return;
  RefreshView();  // it may have got ready in this very moment
  if (_state != EggInfoState::InProgress) return;
  // The refresh above has renewed the cost, so it can be lower than the one AskToSkip passed on: 2
  // gems at 361 s, 1 at 360 s.
  if (!_petData->TrySkipIncubatingEgg(_slotIndex, _egg, Gems(), _currentSkipCost)) {
    return UIManager::ShowAlert("Not enough Gem to skip.", AlertType::Error);
  }
  RefreshView();
  PlaySound("upgrade_done");
  PunchScale(_eggItem->Owner(), {0.15f, 0.15f, 0}, 0.5f, 5, 0.6f).SetUnscaled();
}

void EggInfoPopup::OnBtnHatchClick() {
  if (!_petData || _slotIndex < 0) return;
  const ConfigPetEggRecord* record = PetHatching::FindRecord(_egg);
  Pet pet;
  if (!_petData->TryHatchEgg(_slotIndex, _egg, pet)) {
    return UIManager::ShowAlert("Egg is not ready yet.", AlertType::Error);
  }
  // Falls back to Common, not None, since None would show the pet without the hatching clip.
  ShowPopup(PopupName::RewardPet,
            UIRewardPetPopup::Param{{pet}, record ? record->Rarity : EggRarity::Common});
  Hide(false);
}

}  // namespace Quillora::UI
