#include "game/Runtime/UI/Pets/PetPopup.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/time/Time.h"
#include "engine/tween/Tween.h"
#include "frameworks/core/Utils/Format.h"
#include "frameworks/ui/UIButton/UIButtonLook.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "game/Runtime/PlayerData/VelmoraPlayerDataManager.h"
#include "game/Runtime/UI/Pets/EggInfoPopup.h"
#include "game/Runtime/UI/Pets/PetInfoPopup.h"

namespace Quillora::UI {

using namespace engine;
using Orvo::UI::AlertType;
using Orvo::UI::UIManager;

DESCRIBE(PetPopup) {
  BASE(TabScreen);
  FIELDS(_btnQuickEquip, _ownedListView, _rowTemplate, _objNothingOwned, _ownedItemsPerRow, _equipSlots,
         _incubatingSlots);
}

namespace {
constexpr double RefreshInterval = 0.25;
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
    _equipSlots[i]->SetSlotIndex(static_cast<int>(i));
    _equipSlots[i]->Clicked.Add(this, &PetPopup::HandleEquipSlotClick);
  }
  for (size_t i = 0; i < _incubatingSlots.size(); ++i) {
    _incubatingSlots[i]->SetSlotIndex(static_cast<int>(i));
    _incubatingSlots[i]->Clicked.Add(this, &PetPopup::HandleIncubatingSlotClick);
  }
  _ownedListView->Init(0, this,
                       [this](RecyclingList& list, int row) { return OnGetOwnedRowItemByIndex(list, row); });
}

void PetPopup::OnShowing() {
  TabScreen::OnShowing();
  _petData = PetDisplay::PlayerPets();
  if (!HasReferences() || !_petData) return Hide(true);
  _petData->DataChanged.Remove(this, &PetPopup::OnPetsChanged);
  _petData->DataChanged.Add(this, &PetPopup::OnPetsChanged);
  RefreshAll();
}

void PetPopup::OnHidden() {
  TabScreen::OnHidden();
  if (_petData) _petData->DataChanged.Remove(this, &PetPopup::OnPetsChanged);
  _petData = nullptr;
}

void PetPopup::OnUpdate() {
  if (!_petData || VisibilityState() != Orvo::UI::VisibilityState::Shown) return;
  if (_isStale && !IsPetHatching()) {
    RefreshAll();
  } else if (Time::RealNow() >= _nextRefreshAt) {
    RefreshIncubatingSlots();
    if (_petData->GetUnlockedPetSlotCount() != _shownPlaces) RefreshEquipSlots();
  }
}

// The list behind it must not give away what comes out.
bool PetPopup::IsPetHatching() {
  const Orvo::UI::UIPopup* reward = UIManager::Instance()->GetPopup("RewardPet");
  return reward && (reward->IsComing() || reward->VisibilityState() != Orvo::UI::VisibilityState::Hidden);
}

// What is shown -----------------------------------------------------------------------------------------

void PetPopup::RebuildOwnedLists() {
  _petData->GetPetsOwned(_ownedPets);
  // Of equal ones, those in the team stay, each in its place.
  std::ranges::stable_sort(_ownedPets, {}, [this](const Pet& pet) {
    const int place = _petData->FindEquippedSlotByUid(pet->Uid);
    return place < 0 ? VelmoraDefine::MAX_EQUIPPED_PETS : place;
  });
  PetDisplay::SortBestFirst(_ownedPets);
  _petData->GetEggsOwned(_ownedEggs);
}

void PetPopup::RefreshAll() {
  _isStale = false;
  RebuildOwnedLists();
  _ownedListView->SetCount(UIPetInventoryRowItem::RowCount(ItemCount(), _ownedItemsPerRow));
  _ownedListView->RefreshShownRows();
  if (_objNothingOwned) _objNothingOwned->SetActive(ItemCount() == 0);
  RefreshEquipSlots();
  RefreshIncubatingSlots();
}

void PetPopup::RefreshEquipSlots() {
  const int unlocked = _shownPlaces = _petData->GetUnlockedPetSlotCount();
  auto isIdle = [this](const Pet& pet) { return _petData->FindEquippedSlotByUid(pet->Uid) < 0; };
  const bool hasMore = std::any_of(_ownedPets.begin(), _ownedPets.end(), isIdle);
  const auto best = _ownedPets.begin() + std::min<std::ptrdiff_t>(unlocked, std::ssize(_ownedPets));
  if (auto* look = _btnQuickEquip->GetComponent<Orvo::UI::UIButtonLook>()) {
    const bool isWorthIt = std::any_of(_ownedPets.begin(), best, isIdle);
    look->Kind = isWorthIt ? Orvo::UI::UIButtonKind::Primary : Orvo::UI::UIButtonKind::Secondary;
  }
  for (int i = 0; i < static_cast<int>(_equipSlots.size()); ++i) {
    UIPetSlot* slot = _equipSlots[static_cast<size_t>(i)];
    if (i >= unlocked) {
      auto gate = VelmoraDefine::PetSlotUnlock.find(i);
      const UnlockPoint point = gate == VelmoraDefine::PetSlotUnlock.end() ? UnlockPoint() : gate->second;
      slot->BindLocked(point.Chapter, point.Stage);
    } else if (const Pet pet = _petData->GetEquippedPetAt(i)) {
      slot->BindPet(pet, PetDisplay::Level(*pet));
    } else {
      slot->BindEmpty();
      slot->SetNotiVisible(hasMore);
    }
  }
  _petData->UpdatePetSlotNotice();
}

void PetPopup::RefreshIncubatingSlots() {
  _nextRefreshAt = Time::RealNow() + RefreshInterval;
  for (int i = 0; i < static_cast<int>(_incubatingSlots.size()); ++i) {
    UIEggIncubateSlot* slot = _incubatingSlots[static_cast<size_t>(i)];
    if (!_petData->IsIncubatingSlotUnlocked(i)) {
      slot->BindLocked(_petData->GetIncubatingSlotUnlockCost(i),
                       VelmoraPlayerDataManager::Instance()->Gem()->Value());
    } else if (const std::optional<EggData> egg = _petData->GetIncubatingEggAt(i)) {
      const int64_t remaining = PetDisplay::RemainingSeconds(*egg);
      slot->BindEgg(*egg, "Egg", PetDisplay::FormatRemain(remaining), remaining <= 0);
    } else {
      slot->BindEmpty();
      slot->SetNotiVisible(!_ownedEggs.empty());
    }
  }
  _petData->UpdateEggNotice();
}

RecyclingList::Row* PetPopup::OnGetOwnedRowItemByIndex(RecyclingList& list, int rowIndex) {
  RecyclingList::Row* row = list.NewRow(_rowTemplate->Name());
  if (auto* cells = UIPetInventoryRowItem::Of(row, this, &PetPopup::OnOwnedItemClicked)) {
    cells->BindRow(rowIndex, ItemCount(), _ownedItemsPerRow,
                   [this](UIPetInventoryItem& view, int index) { BindOwnedItemAtIndex(view, index); });
  }
  return row;
}

void PetPopup::BindOwnedItemAtIndex(UIPetInventoryItem& view, int index) {
  const auto item = static_cast<size_t>(index);
  if (item >= _ownedPets.size()) return view.BindEgg(_ownedEggs[item - _ownedPets.size()], "Egg");
  const Pet& pet = _ownedPets[item];
  view.BindPet(pet, PetDisplay::Level(*pet), _petData->FindEquippedSlotByUid(pet->Uid) >= 0);
}

// What the player does ------------------------------------------------------------------------------------

void PetPopup::OnOwnedItemClicked(int index) {
  const auto item = static_cast<size_t>(index);
  if (item < _ownedPets.size()) {
    UIManager::ShowPopup("PetInfo", PetInfoPopupParam{_ownedPets[item]});
  } else if (item - _ownedPets.size() < _ownedEggs.size()) {
    UIManager::ShowPopup("EggInfo", EggInfoPopupParam{_ownedEggs[item - _ownedPets.size()]});
  }
}

void PetPopup::OnBtnQuickEquipClick() {
  if (!_petData) return;
  RebuildOwnedLists();
  if (_ownedPets.empty()) return;
  const int unlocked = _petData->GetUnlockedPetSlotCount();
  for (int i = 0; i < VelmoraDefine::MAX_EQUIPPED_PETS; ++i) {
    const auto rank = static_cast<size_t>(i);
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
  if (pet) UIManager::ShowPopup("PetInfo", PetInfoPopupParam{pet});
}

void PetPopup::HandleIncubatingSlotClick(int slotIndex) {
  if (!_petData) return;
  if (!_petData->IsIncubatingSlotUnlocked(slotIndex)) return BuyIncubatingSlot(slotIndex);
  if (const std::optional<EggData> egg = _petData->GetIncubatingEggAt(slotIndex)) {
    return UIManager::ShowPopup("EggInfo", EggInfoPopupParam{*egg, slotIndex});
  }
  _petData->GetEggsOwned(_ownedEggs);
  if (!_ownedEggs.empty()) UIManager::ShowPopup("EggInfo", EggInfoPopupParam{_ownedEggs.front()});
}

void PetPopup::BuyIncubatingSlot(int slotIndex) {
  const int price = _petData->GetIncubatingSlotUnlockCost(slotIndex);
  VelmoraCurrency& gems = *VelmoraPlayerDataManager::Instance()->Gem();
  if (_petData->TryUnlockIncubatingSlot(slotIndex, gems)) {
    PlaySound("upgrade_done");
    PunchScale(_incubatingSlots[static_cast<size_t>(slotIndex)]->Owner(), {0.15f, 0.15f, 0}, 0.5f, 5, 0.6f)
        .SetUnscaled();
    UIManager::ShowAlert(Orvo::Format("Unlocked incubate slot {0}.", slotIndex + 1), AlertType::Normal);
  } else if (price > 0) {
    UIManager::ShowAlert(
        gems.IsEnough(price) ? "Cannot unlock this incubate slot yet." : "Not enough Gem to unlock slot.",
        AlertType::Error);
  }
}

}  // namespace Quillora::UI
