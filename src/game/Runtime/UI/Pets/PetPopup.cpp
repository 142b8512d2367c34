/*
 * Runs the pets' tab: the team's places, the nests, and one scrolling list that holds the owned
 * pets and then the eggs. While it is shown, a change in the pet data only marks the screen stale,
 * and a later OnUpdate rebuilds the sorted lists and, from them, the rows, places and nests. The
 * lists have to come first, since the rest reads them. Places and nests are told what to show and
 * report taps by index; the popup then asks the pet data what is there and opens a popup or buys a
 * nest. Nests are also rebound on a timer, for their countdowns.
 */
#include "game/Runtime/UI/Pets/PetPopup.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/time/Time.h"
#include "engine/tween/Tween.h"
#include "frameworks/core/Utils/Format.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "game/Runtime/PlayerData/VelmoraPlayerDataManager.h"
#include "game/Runtime/Systems/Advice.h"
#include "game/Runtime/Systems/VelmoraPrototypeGame.h"
#include "game/Runtime/UI/CommonControls.h"
#include "game/Runtime/UI/Pets/EggInfoAndRewardPet.h"
#include "game/Runtime/UI/Pets/PetInfoAndUpgrade.h"
#include "game/Runtime/UI/Popups.h"

namespace Quillora::UI {

using namespace engine;
using Orvo::UI::AlertType;
using Orvo::UI::UIManager;

DESCRIBE(UIPetSlot) {
  FIELDS(_slotIndex, _petItem, _objLocked, _objUnlock, _objNoti, _txtUnlockStage);
  METHODS(OnBtnClick);
}
DESCRIBE(UIEggIncubateSlot) {
  FIELDS(_button, _slotIndex, _eggItem, _imgEggIcon, _readyWobble, _txtTime, _objLocked, _objUnlock,
         _objEmpty, _objNoti, _objIncubating, _objReady, _txtUnlockCost);
}
DESCRIBE(PetPopup) {
  BASE(TabScreen);
  FIELDS(_btnQuickEquip, _txtQuickGain, _ownedListView, _rowTemplate, _objNothingOwned, _ownedItemsPerRow,
         _equipSlots, _incubatingSlots);
  METHODS(OnBtnQuickEquipClick, OnBtnEquipSlot0, OnBtnEquipSlot1, OnBtnEquipSlot2, OnBtnIncubatingSlot0,
          OnBtnIncubatingSlot1, OnBtnIncubatingSlot2);
}

namespace {

// Added to Time::RealNow() at each pass over the nests, so that countdowns are redrawn at this
// pace and not in every frame.
constexpr double NestsRefreshInterval = 0.25;

}  // namespace

void UIPetSlot::OnWake() {
  if (_petItem) _petItem->Clicked.Add(this, &UIPetSlot::OnBtnClick);
}

// Every Bind call ends here. The card punches only when a pet appears that differs from the one
// bound before, and not on the very first bind, so filling the screen for the first time or
// rebinding the same pet leaves it still.
void UIPetSlot::Show(const Pet& pet, int level, bool isLocked) {
  const bool isNew = _isBound && pet && pet != _pet;
  _isBound = true;
  _pet = pet;
  _isLocked = isLocked;
  if (_objLocked) _objLocked->SetActive(isLocked);
  if (_objUnlock) _objUnlock->SetActive(!isLocked);
  // Each bind takes the mark away, so a caller that wants it has to call SetNotiVisible after
  // binding, as RefreshEquipSlots does.
  SetNotiVisible(false);
  if (!_petItem) return;
  _petItem->BindPet(pet, level);
  _petItem->Owner()->SetActive(pet != nullptr);
  if (isNew) PunchScale(_petItem->Owner(), {0.16f, 0.16f, 0}, 0.4f, 5, 0.6f).SetUnscaled();
}

void UIPetSlot::BindLocked(int unlockChapter, int unlockStage) {
  // Kept for the alert in OnBtnClick too. A point of 0-0 is shown as 1-1 in both.
  _unlockChapter = std::max(1, unlockChapter);
  _unlockStage = std::max(1, unlockStage);
  if (_txtUnlockStage) _txtUnlockStage->SetText(Orvo::Format("Battle {0}-{1}", _unlockChapter, _unlockStage));
  Show(nullptr, 1, true);
}

void UIPetSlot::BindPet(const Pet& pet, int level) {
  Show(pet, level, false);
}

void UIPetSlot::SetNotiVisible(bool isVisible) {
  if (_objNoti) _objNoti->SetActive(isVisible);
}

void UIPetSlot::OnBtnClick() {
  if (_isLocked) {
    Orvo::UI::UIManager::ShowAlert(Orvo::Format("Unlock at stage {0}-{1}", _unlockChapter, _unlockStage),
                                   Orvo::UI::AlertType::Normal);
  } else if (_pet && _slotIndex >= 0) {
    Clicked(_slotIndex);
  } else if (_objNoti && _objNoti->IsActive()) {
    // RefreshEquipSlots lights the mark of an empty place only when some owned pet is outside the
    // team, so the hint isn't given when there is nothing to equip.
    Orvo::UI::UIManager::ShowAlert("Tap a pet below to equip it.", Orvo::UI::AlertType::Normal);
  }
}

void UIEggIncubateSlot::OnWake() {
  if (!_button) _button = GetComponent<Button>();
  if (_button) _button->OnClick.Add(this, &UIEggIncubateSlot::OnSlotClick);
  if (_eggItem) _eggItem->Clicked.Add(this, &UIEggIncubateSlot::OnEggClick);
}

// Sets everything but the time and the cost, which the Bind calls fill in afterwards. The look is
// swapped for the new one first, and the old one is kept to tell news from a mere rebind.
void UIEggIncubateSlot::Show(Look look, const std::optional<EggData>& egg, const std::string& label) {
  const Look before = std::exchange(_look, look);
  auto show = [](SceneObject* object, bool isShown) {
    if (object) object->SetActive(isShown);
  };

  show(_objLocked, look == Look::Locked);
  show(_objUnlock, look != Look::Locked);
  show(_objEmpty, look == Look::Empty);
  show(_objIncubating, look == Look::Incubating);
  SetNotiVisible(false);
  if (_eggItem) {
    _eggItem->BindEgg(egg, label);
    _eggItem->Owner()->SetActive(egg.has_value());
  }
  ShowSprite(_imgEggIcon, egg ? CommonIcons::Egg(egg->Id) : nullptr);

  // A place that was bought, an egg that was laid.
  const bool isNews = before != Look::Unknown && before < look;
  // The order of Look matters here: Locked to Empty (1 to 2) and Empty to Incubating (2 to 3) are
  // news, an egg that leaves (3 to 2) is not. Rebinding the same look isn't either, or a nest
  // would punch at every pass of the timer.
  if (isNews) PunchScale(Owner(), {0.1f, 0.1f, 0}, 0.4f, 5, 0.6f).SetUnscaled();
}

void UIEggIncubateSlot::BindLocked(int unlockCost, int64_t gemBalance) {
  Show(Look::Locked, {}, "");
  SetTime("", false);
  if (_txtUnlockCost) _txtUnlockCost->Setup(std::max(0, unlockCost), static_cast<double>(gemBalance));
}

void UIEggIncubateSlot::BindEmpty() {
  Show(Look::Empty, {}, "");
  SetTime("", false);
}

void UIEggIncubateSlot::BindEgg(const EggData& egg, const std::string& label, const std::string& time,
                                bool isReady) {
  Show(Look::Incubating, egg, IsBlank(label) ? "Egg" : label);
  SetTime(time, isReady);
}

// When ready, the given time is ignored. Locked and empty nests pass false, which also ends the
// wobble and the green text of an egg that was there before.
void UIEggIncubateSlot::SetTime(const std::string& time, bool isReady) {
  if (_txtTime) {
    _txtTime->SetText(isReady ? "Ready!" : time);
    _txtTime->SetColor(isReady ? ReadyTimeColor : Color::White);
  }
  if (_objReady) _objReady->SetActive(isReady);
  if (_readyWobble) _readyWobble->SetEnabled(isReady);
}

void UIEggIncubateSlot::SetNotiVisible(bool isVisible) {
  if (_objNoti) _objNoti->SetActive(isVisible);
}

// While an egg lies here, only the tap on the egg's card counts, which reaches OnEggClick by
// itself. A tap that got to both would otherwise be reported twice.
void UIEggIncubateSlot::OnSlotClick() {
  if (_look != Look::Incubating) OnEggClick();
}

void UIEggIncubateSlot::OnEggClick() {
  if (_slotIndex >= 0) Clicked(_slotIndex);
}

bool PetPopup::HasReferences() const {
  return _btnQuickEquip && _ownedListView && _rowTemplate && !_equipSlots.empty() &&
         !_incubatingSlots.empty();
}

void PetPopup::OnInit() {
  TabScreen::OnInit();
  if (!HasReferences()) return Log::Error("PetPopup is missing UI references.", this);
  _btnQuickEquip->OnClick.Add(this, &PetPopup::OnBtnQuickEquipClick);
  for (size_t i = 0; i < _equipSlots.size(); ++i) {
    // The position in the vector becomes the index that the pet data is asked with, so the order
    // of the places has to match the data's.
    _equipSlots[i]->SetSlotIndex(static_cast<int>(i));
    _equipSlots[i]->Clicked.Add(this, &PetPopup::HandleEquipSlotClick);
  }
  for (size_t i = 0; i < _incubatingSlots.size(); ++i) {
    _incubatingSlots[i]->SetSlotIndex(static_cast<int>(i));
    _incubatingSlots[i]->Clicked.Add(this, &PetPopup::HandleIncubatingSlotClick);
  }
  // Starts with no rows: the pet data is fetched only in OnShowing, and RefreshAll sets the real
  // count.
  _ownedListView->Init(0, this,
                       [this](RecyclingList& list, int row) { return OnGetOwnedRowItemByIndex(list, row); });
}

void PetPopup::OnShowing() {
  TabScreen::OnShowing();
  _petData = PetDisplay::PlayerPets();
  if (!HasReferences() || !_petData) return Hide(true);
  // Removed first, so that showing the popup again without a hide in between doesn't subscribe it
  // twice.
  _petData->DataChanged.Remove(this, &PetPopup::OnPetsChanged);
  _petData->DataChanged.Add(this, &PetPopup::OnPetsChanged);
  RefreshAll();
}

void PetPopup::OnHidden() {
  TabScreen::OnHidden();
  if (_petData) _petData->DataChanged.Remove(this, &PetPopup::OnPetsChanged);
  // OnUpdate and the tap handlers take null as "not shown" and do nothing.
  _petData = nullptr;
}

void PetPopup::OnUpdate() {
  if (!_petData || VisibilityState() != Orvo::UI::VisibilityState::Shown) return;
  // The flag stays set while a pet is hatching, so the refresh is only put off. Until then the
  // nests go on being updated by the branch below.
  if (_isStale && !IsPetHatching()) {
    RefreshAll();
  } else if (Time::RealNow() >= _nextRefreshAt) {
    RefreshIncubatingSlots();
    // A place can open without a full refresh being due, so the count is compared with the one
    // last drawn.
    if (_petData->GetUnlockedPetSlotCount() != _shownPlaces) RefreshEquipSlots();
  }
}

// The list behind it must not give away what comes out.
bool PetPopup::IsPetHatching() {
  // IsComing is asked as well, so that a reward popup counts even while its state is still Hidden.
  const Orvo::UI::UIPopup* reward = FindPopup(PopupName::RewardPet);
  return reward && (reward->IsComing() || reward->VisibilityState() != Orvo::UI::VisibilityState::Hidden);
}

// What is shown -----------------------------------------------------------------------------------------

void PetPopup::RebuildOwnedLists() {
  // Fills both lists from the pet data. It only reads from there, so handlers may call it whenever
  // they can't wait for the next refresh.
  _petData->GetPetsOwned(_ownedPets);
  // Of equal ones, those with the more useful gift come first, then those in the team, each in its place.
  std::map<Pet, std::pair<int, int>> order;
  const auto* game = VelmoraPrototypeGame::Instance();
  for (const Pet& pet : _ownedPets) {
    const int place = _petData->FindEquippedSlotByUid(pet->Uid);
    // Pairs compare from the left and the smaller comes first, so power is negated: 70 becomes -70
    // and goes before -50. A pet outside the team gets a number above all places and follows those
    // inside.
    order[pet] = {game ? -game->PowerWith({pet}) : 0, place < 0 ? VelmoraDefine::MAX_EQUIPPED_PETS : place};
  }
  std::ranges::stable_sort(_ownedPets, {}, [&](const Pet& pet) { return order[pet]; });
  // Has the last word on the order. What was sorted above shows only where this sort leaves equal
  // pets as it finds them.
  VelmoraPlayerPet::SortBestFirst(_ownedPets);
  _petData->GetEggsOwned(_ownedEggs);
  VelmoraPlayerPet::SortBestFirst(_ownedEggs);
}

void PetPopup::RefreshAll() {
  // Cleared before the work, so that a change reported during the refresh marks the screen stale
  // again.
  _isStale = false;
  RebuildOwnedLists();
  _ownedListView->SetCount(UIPetInventoryRowItem::RowCount(ItemCount(), _ownedItemsPerRow));
  // A new level or a pet put into the team may leave the number of rows as it was, so the visible
  // ones are filled again in any case.
  _ownedListView->RefreshShownRows();
  if (_objNothingOwned) _objNothingOwned->SetActive(ItemCount() == 0);
  RefreshEquipSlots();
  RefreshIncubatingSlots();
  TellOfHeir();
}

// Speaks up once for an heir. It is remembered even when there is none for a while or the popup is
// hidden, so only a different one is announced next.
void PetPopup::TellOfHeir() {
  auto* game = VelmoraPrototypeGame::Instance();
  const auto heir = game ? Chances(*game).BestHeir() : std::nullopt;
  if (!heir || heir->Pet == _toldHeir) return;
  _toldHeir = heir->Pet;
  VelmoraUIGlobal::Instance()->Say(heir->Text());
}

void PetPopup::RefreshEquipSlots() {
  // Also remembered for OnUpdate, which draws the places again once the number differs.
  const int unlocked = _shownPlaces = _petData->GetUnlockedPetSlotCount();
  auto isIdle = [this](const Pet& pet) { return _petData->FindEquippedSlotByUid(pet->Uid) < 0; };
  const bool hasMore = std::any_of(_ownedPets.begin(), _ownedPets.end(), isIdle);
  auto* game = VelmoraPrototypeGame::Instance();
  // The pets that quick equip would choose: with 3 places and 5 pets the first three, with 3
  // places and 1 pet just that one.
  const std::vector best(_ownedPets.begin(),
                         _ownedPets.begin() + std::min<std::ptrdiff_t>(unlocked, std::ssize(_ownedPets)));
  const bool wouldChange = std::ranges::any_of(best, isIdle);
  // Rarer ones aren't always more useful. Who wants them nevertheless finds them in the list.
  const int gain = game && wouldChange ? game->PowerWith(best) - game->Power() : 0;
  // Needs a pet that isn't in the team yet; the same pets in another order don't count. A gain of
  // 0 can still be tapped, but only a real gain makes it the main button.
  _btnQuickEquip->SetInteractable(wouldChange && gain >= 0);
  SetMain(_btnQuickEquip, gain > 0);
  if (_txtQuickGain) {
    // A negative gain is possible only with a game, so it can be used here unchecked. A gain of 12
    // reads "Power +12", a loss of 5 with no heir "Power -5: keep yours".
    const char* instead = gain >= 0 ? "" : Chances(*game).BestHeir() ? ": feed first" : ": keep yours";
    _txtQuickGain->SetText(gain == 0 ? "" : fmt::format("Power {:+}{}", gain, instead));
  }

  const Pet hungry = game ? Chances(*game).PetToFeed() : nullptr;
  for (int i = 0; i < static_cast<int>(_equipSlots.size()); ++i) {
    UIPetSlot* slot = _equipSlots[static_cast<size_t>(i)];
    if (i >= unlocked) {
      auto gate = VelmoraDefine::PetSlotUnlock.find(i);
      // A place without an entry gets the default point, which BindLocked raises to at least 1-1.
      const UnlockPoint point = gate == VelmoraDefine::PetSlotUnlock.end() ? UnlockPoint() : gate->second;
      slot->BindLocked(point.Chapter, point.Stage);
    } else if (const Pet pet = _petData->GetEquippedPetAt(i)) {
      slot->BindPet(pet, VelmoraPlayerPet::GetLevel(*pet));
      slot->SetNotiVisible(pet == hungry);
    } else {
      slot->BindEmpty();
      slot->SetNotiVisible(hasMore);
    }
  }
  _petData->UpdatePetSlotNotice();
}

void PetPopup::RefreshIncubatingSlots() {
  _nextRefreshAt = Time::RealNow() + NestsRefreshInterval;
  for (int i = 0; i < static_cast<int>(_incubatingSlots.size()); ++i) {
    UIEggIncubateSlot* slot = _incubatingSlots[static_cast<size_t>(i)];
    if (!_petData->IsIncubatingSlotUnlocked(i)) {
      // Price and balance are passed anew at each pass, so the cost follows gems that are earned
      // or spent while the screen is open.
      slot->BindLocked(_petData->GetIncubatingSlotUnlockCost(i),
                       VelmoraPlayerDataManager::Instance()->Gem()->Value());
    } else if (const std::optional<EggData> egg = _petData->GetIncubatingEggAt(i)) {
      const int64_t remaining = PetDisplay::RemainingSeconds(*egg);
      // With 0 seconds left the egg is ready, and SetTime shows "Ready!" in place of the formatted
      // time.
      slot->BindEgg(*egg, "Egg", PetDisplay::FormatRemain(remaining), remaining <= 0);
    } else {
      slot->BindEmpty();
      slot->SetNotiVisible(!_ownedEggs.empty());
    }
  }
  _petData->UpdateEggNotice();
}

// Rows are recycled, so the same one serves many indexes: Of connects its taps once, and BindRow
// gives its cells new indexes each time. A row without cells is returned unfilled.
RecyclingList::Row* PetPopup::OnGetOwnedRowItemByIndex(RecyclingList& list, int rowIndex) {
  RecyclingList::Row* row = list.NewRow(_rowTemplate->Name());
  if (auto* cells = UIPetInventoryRowItem::Of(row, this, &PetPopup::OnOwnedItemClicked)) {
    cells->BindRow(rowIndex, ItemCount(), _ownedItemsPerRow,
                   [this](UIPetInventoryItem& view, int index) { BindOwnedItemAtIndex(view, index); });
  }
  return row;
}

// Eggs are numbered on from the pets: with 5 pets, index 4 is the last pet and index 6 the second
// egg.
void PetPopup::BindOwnedItemAtIndex(UIPetInventoryItem& view, int index) {
  const auto item = static_cast<size_t>(index);
  if (item >= _ownedPets.size()) return view.BindEgg(_ownedEggs[item - _ownedPets.size()], "Egg");
  const Pet& pet = _ownedPets[item];
  view.BindPet(pet, VelmoraPlayerPet::GetLevel(*pet), _petData->FindEquippedSlotByUid(pet->Uid) >= 0);
}

// What the player does ------------------------------------------------------------------------------------

void PetPopup::OnOwnedItemClicked(int index) {
  // The lists may have been rebuilt since the rows were filled, so the index is checked against
  // both. A negative one turns into a huge unsigned number and opens nothing.
  const auto item = static_cast<size_t>(index);
  if (item < _ownedPets.size()) {
    ShowPopup(PopupName::PetInfo, PetInfoPopupParam{_ownedPets[item]});
  } else if (item - _ownedPets.size() < _ownedEggs.size()) {
    ShowPopup(PopupName::EggInfo, EggInfoPopupParam{_ownedEggs[item - _ownedPets.size()]});
  }
}

void PetPopup::OnBtnQuickEquipClick() {
  if (!Expect(_petData)) return;
  // The lists may be older than the last change, which waits for OnUpdate.
  RebuildOwnedLists();
  if (_ownedPets.empty()) return;
  const int unlocked = _petData->GetUnlockedPetSlotCount();
  for (int i = 0; i < VelmoraDefine::MAX_EQUIPPED_PETS; ++i) {
    const auto rank = static_cast<size_t>(i);
    // Rank i goes to place i. With 2 places unlocked and 5 pets, places 0 and 1 take the first two
    // and the higher ones are emptied. OnPetsChanged only sets a flag, so the list stays as it is
    // while the loop equips from it.
    if (i >= unlocked || rank >= _ownedPets.size()) {
      _petData->Unequip(i);
    } else if (_petData->GetEquippedPetAt(i) != _ownedPets[rank]) {
      _petData->Equip(*_ownedPets[rank], i);
    }
  }
  PlaySound("equip");
}

void PetPopup::HandleEquipSlotClick(int slotIndex) {
  const Pet pet = _petData ? _petData->GetEquippedPetAt(slotIndex) : nullptr;
  if (pet) ShowPopup(PopupName::PetInfo, PetInfoPopupParam{pet});
}

void PetPopup::HandleIncubatingSlotClick(int slotIndex) {
  if (!Expect(_petData)) return;
  // The order of questions decides what a tap means: a locked nest is to be bought, one with an
  // egg shows that egg together with its index, and an empty one offers the best egg owned.
  if (!_petData->IsIncubatingSlotUnlocked(slotIndex)) return BuyIncubatingSlot(slotIndex);
  if (const std::optional<EggData> egg = _petData->GetIncubatingEggAt(slotIndex)) {
    return ShowPopup(PopupName::EggInfo, EggInfoPopupParam{*egg, slotIndex});
  }
  RebuildOwnedLists();
  if (!_ownedEggs.empty()) ShowPopup(PopupName::EggInfo, EggInfoPopupParam{_ownedEggs.front()});
}

void PetPopup::BuyIncubatingSlot(int slotIndex) {
  const int price = _petData->GetIncubatingSlotUnlockCost(slotIndex);
  VelmoraCurrency& gems = *VelmoraPlayerDataManager::Instance()->Gem();
  // A refusal is explained only for a price above 0: either the gems don't suffice, or they do and
  // something else stands in the way.
  if (_petData->TryUnlockIncubatingSlot(slotIndex, gems)) {
    PlaySound("upgrade_done");
    PunchScale(_incubatingSlots[static_cast<size_t>(slotIndex)]->Owner(), {0.15f, 0.15f, 0}, 0.5f, 5, 0.6f)
        .SetUnscaled();
    // Players count from 1: index 1 is called slot 2.
    UIManager::ShowAlert(Orvo::Format("Unlocked incubate slot {0}.", slotIndex + 1), AlertType::Normal);
  } else if (price > 0) {
    UIManager::ShowAlert(
        gems.IsEnough(price) ? "Cannot unlock this incubate slot yet." : "Not enough Gem to unlock slot.",
        AlertType::Error);
  }
}

}  // namespace Quillora::UI
