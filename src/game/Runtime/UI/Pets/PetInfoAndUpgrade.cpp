/*
 * Runs two popups: one shows a pet and moves it into or out of the team, the other feeds it pets
 * and eggs. Both fetch the player's pets and their own pet in OnShowing, which the other methods
 * rely on. In the upgrade popup the food entries hold what is picked; RefreshHeader collects the
 * picks into two vectors, previews the outcome on a copy of the pet, and Feed hands the same
 * vectors to the player data. Both popups judge a change by building a team as it would be and
 * comparing its strength or power with the present one.
 */
#include "game/Runtime/UI/Pets/PetInfoAndUpgrade.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "engine/base/Log.h"
#include "engine/tween/Tween.h"
#include "frameworks/core/Utils/Format.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "game/Runtime/Config/PetTables.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"
#include "game/Runtime/Data/VelmoraUtils.h"
#include "game/Runtime/PlayerData/VelmoraPlayerPet.h"
#include "game/Runtime/Systems/Advice.h"
#include "game/Runtime/Systems/VelmoraPrototypeGame.h"
#include "game/Runtime/UI/CommonControls.h"
#include "game/Runtime/UI/Popups.h"

namespace Quillora::UI {

using namespace engine;
using Orvo::UI::UIManager;
using Orvo::UI::UIMessageBox;

DESCRIBE(PetInfoPopup) {
  BASE(UIPopup);
  FIELDS(_petItem, _txtName, _rarityNameColors, _equipped, _txtDamage, _txtHealth, _txtPassiveDesc,
         _btnUpgrade, _btnEquip, _txtPowerChange, _txtWhoLeaves, _btnRemove);
  METHODS(OnBtnUpgradeClick, OnBtnEquipClick, OnBtnRemoveClick);
}
DESCRIBE(PetUpgradePopup) {
  BASE(UIPopup);
  FIELDS(_btnUpgrade, _petItem, _txtLevel, _txtLevelBonus, _txtDamage, _txtDamageBonus, _txtHealth,
         _txtHealthBonus, _txtProgress, _txtSelected, _txtUsesUp, _sldProgress, _imgProgressCurrent,
         _foodListView, _rowTemplate, _panel, _itemsPerRow);
  METHODS(OnBtnUpgradeClick);
}

namespace {

std::string FormatStatNumber(float value) {
  // The size is judged without the sign, so -1500 becomes -1.5k just as 2500000 becomes 2.5m.
  if (std::fabs(value) >= 1'000'000) return Orvo::Format("{0:0.##}m", value / 1'000'000);
  if (std::fabs(value) >= 1000) return Orvo::Format("{0:0.##}k", value / 1000);
  return Orvo::Format("{0:0.##}", value);
}

std::string BuildPassiveDescription(const PetPassiveData& passive) {
  if (passive.Type == PetPassiveId::None) return "";
  // The bonus is a fraction: 0.125 is shown as 12.5%.
  const std::string id = EnumName(passive.Type), percent = Orvo::Format("{0:0.##}%", passive.Bonus * 100);
  const std::string described = PetDisplay::Description(id, percent);
  // Without a description the bare id has to do, as in "+12.5%" followed by the id.
  return described.empty() ? "+" + percent + " " + id : described;
}

void ShowBonus(Label* label, const std::string& text) {
  label->Owner()->SetActive(!text.empty());
  label->SetText(text.empty() ? "" : "<color=#46D75B>" + text + "</color>");
}

// Only a gain gets a bonus text. If the value stays the same or falls, ShowBonus gets an empty
// text and hides the label's object.
void ShowStat(Label* label, Label* bonusLabel, const char* name, float now, float then) {
  label->SetText(VelmoraUtils::FormatNumber(now) + name);
  ShowBonus(bonusLabel, then > now ? "+" + VelmoraUtils::FormatNumber(then - now) : "");
}

// "Your damage +12%"; empty if hardly anything would change.
std::string WhatIsFeltWith(const std::vector<Pet>& team) {
  const VelmoraPrototypeGame* game = VelmoraPrototypeGame::Instance();
  if (!game) return {};
  // Compares the strength the player would have with this team to what he has now. Only the first
  // change is told.
  const std::vector<std::string> changes = game->StrengthWith(team).ChangesSince(game->Strength());
  return changes.empty() ? "" : "Your " + changes.front();
}

// Whoever opens a window about a pet gives the pet, or a parameter with it.
template <class Param>
Pet PetOf(Orvo::UI::UIPopup& popup) {
  // The parameter struct is tried first, then a bare pet. If neither was given the result is null,
  // and the popups close at once.
  if (auto* param = popup.ParameterAs<Param>()) return param->Pet;
  auto* pet = popup.ParameterAs<Pet>();
  return pet ? *pet : nullptr;
}

}  // namespace

bool PetInfoPopup::HasReferences() const {
  return _petItem && _txtName && _txtDamage && _txtHealth && _txtPassiveDesc && _btnUpgrade && _btnEquip &&
         _btnRemove;
}

void PetInfoPopup::OnInit() {
  UIPopup::OnInit();
  if (!HasReferences()) return Log::Error("PetInfoPopup is missing UI references.", this);
  // Kept before ShowName first recolours the label. It is the colour for rarities that have no
  // entry in the list.
  _defaultNameColor = _txtName->GetColor();
}

void PetInfoPopup::OnShowing() {
  UIPopup::OnShowing();
  _petData = PetDisplay::PlayerPets();
  _pet = PetOf<PetInfoPopupParam>(*this);
  // OnInit only logs missing references, so they are checked again here before anything uses them.
  if (!HasReferences() || !_petData || !_pet) return Hide(true);
  RefreshView();
}

void PetInfoPopup::RefreshView() {
  // Looked up anew by Uid, since the pet may have left the collection while the window was open.
  // Everything below needs it to be there.
  _pet = _petData->FindOwned(_pet->Uid);
  if (!_pet) return Hide(false);  // eaten meanwhile
  _petItem->BindPet(_pet, VelmoraPlayerPet::GetLevel(*_pet));
  PetDisplay::ShowName(_txtName, PetDisplay::Rarity(*_pet), _pet->GetName(), _rarityNameColors,
                       _defaultNameColor);
  const PetStats stats = _pet->GetPetStats();
  _txtDamage->SetText(FormatStatNumber(stats.Damage) + " Damage");
  _txtHealth->SetText(FormatStatNumber(stats.HP) + " Health");
  _txtPassiveDesc->SetText(BuildPassiveDescription(_pet->PassiveData));
  const bool isEquipped = _petData->FindEquippedSlotByUid(_pet->Uid) >= 0;
  if (_equipped) _equipped->SetActive(isEquipped);
  _btnRemove->Owner()->SetActive(isEquipped);
  _btnEquip->Owner()->SetActive(!isEquipped);
  VelmoraPrototypeGame* game = VelmoraPrototypeGame::Instance();
  // Upgrading is the main action only if Chances picks this very pet as the one to feed.
  SetMain(_btnUpgrade, game && Chances(*game).PetToFeed() == _pet);
  // A pet in the team gets slot -1. No index in TeamWithItAt matches that, so the team is taken as
  // it stands.
  const int slot = isEquipped ? -1 : FindSlotToGiveUp();
  if (_txtWhoLeaves) _txtWhoLeaves->SetText(WhatChanges(slot));
  if (isEquipped) return;
  // The power with the pet in the team less the power now: 1250 against 1200 is shown as +50, a
  // loss with its minus.
  const int gain = game ? PowerIfEquippedAt(slot) - game->Power() : 0;
  SetMain(_btnEquip, gain > 0);
  if (_txtPowerChange) _txtPowerChange->SetText(fmt::format("Power {:+}", gain));
}

int PetInfoPopup::PowerIfEquippedAt(int slot) const {
  const VelmoraPrototypeGame* game = VelmoraPrototypeGame::Instance();
  return game ? game->PowerWith(TeamWithItAt(slot)) : 0;
}

// Builds the team as it would be with this pet at the slot, without changing the real one. Empty
// places are skipped, so positions in the result aren't slot numbers: with A, nobody and C in the
// slots, slot 1 gives A, this pet, C, and slot 0 gives this pet, C.
std::vector<Pet> PetInfoPopup::TeamWithItAt(int slot) const {
  std::vector<Pet> team;
  for (int i = 0; i < _petData->GetUnlockedPetSlotCount(); ++i) {
    if (const Pet pet = i == slot ? _pet : _petData->GetEquippedPetAt(i)) team.push_back(pet);
  }
  return team;
}

// The first free place; the first one is taken over if there is none.
int PetInfoPopup::FindEquipSlotForNewPet() const {
  for (int i = 0; i < _petData->GetUnlockedPetSlotCount(); ++i) {
    if (!_petData->GetEquippedPetAt(i)) return i;
  }
  return 0;
}

// Whoever is missed least leaves the team. If that isn't the pet whose place is taken over, it moves there.
int PetInfoPopup::FindSlotToGiveUp() const {
  int best = FindEquipSlotForNewPet();
  // With a free place nobody has to leave, and that place is the answer. Only a full team is
  // compared, starting from slot 0.
  if (_petData->GetEquippedPetAt(best)) {
    for (int i = 0; i < _petData->GetUnlockedPetSlotCount(); ++i) {
      // Tries the pet in each place and keeps the one that leaves the team strongest. If the
      // powers are 90, 120 and 120 the answer is slot 1, as a tie doesn't replace the earlier one.
      if (PowerIfEquippedAt(i) > PowerIfEquippedAt(best)) best = i;
    }
  }
  return best;
}

std::string PetInfoPopup::WhatChanges(int slot) const {
  const std::string felt = WhatIsFeltWith(TeamWithItAt(slot));
  const Pet pet = _petData->GetEquippedPetAt(slot);
  // Nobody leaves, so only the effect on the player is worth telling, and that may be empty.
  if (!pet) return felt;
  return Orvo::Format("{0} Lv.{1} makes room in the team.{2}", pet->GetName(),
                      VelmoraPlayerPet::GetLevel(*pet), felt.empty() ? "" : "\n" + felt);
}

void PetInfoPopup::OnBtnUpgradeClick() {
  if (!Expect(_pet != nullptr)) return;
  Hide(false);
  ShowPopup(PopupName::PetUpgrade, PetUpgradePopupParam{_pet});
}

void PetInfoPopup::OnBtnEquipClick() {
  if (!Expect(_pet != nullptr)) return;
  // The pet may have joined the team since the buttons were last set. Then they are only brought
  // up to date.
  if (_petData->FindEquippedSlotByUid(_pet->Uid) >= 0) return RefreshView();
  // Both slots are worked out before anything moves, because FindSlotToGiveUp compares against the
  // team as it is now.
  const int slot = FindEquipSlotForNewPet(), givenUp = FindSlotToGiveUp();
  // The two differ only when the team is full, so there is a pet at the slot to move. With A, B
  // and C in the team and B missed least, A goes to slot 1 and the new pet to slot 0. The team is
  // then the new pet, A and C, the same three whose power was shown.
  if (givenUp != slot) _petData->Equip(*_petData->GetEquippedPetAt(slot), givenUp);
  if (!_petData->Equip(*_pet, slot)) {
    return UIManager::ShowAlert("Cannot equip this pet.", Orvo::UI::AlertType::Error);
  }
  PlaySound("equip");
  Hide(false);
}

void PetInfoPopup::OnBtnRemoveClick() {
  if (!Expect(_pet != nullptr)) return;
  // The counterpart to equipping: a pet already out of the team only needs its buttons refreshed.
  if (_petData->FindEquippedSlotByUid(_pet->Uid) < 0) return RefreshView();
  if (!_petData->Unequip(_pet->Uid)) {
    return UIManager::ShowAlert("Cannot remove this pet.", Orvo::UI::AlertType::Error);
  }
  Hide(false);
}

bool PetUpgradePopup::HasReferences() const {
  return _btnUpgrade && _petItem && _txtLevel && _txtLevelBonus && _txtDamage && _txtDamageBonus &&
         _txtHealth && _txtHealthBonus && _txtProgress && _txtSelected && _sldProgress && _foodListView &&
         _rowTemplate;
}

void PetUpgradePopup::OnInit() {
  UIPopup::OnInit();
  if (!HasReferences()) return Log::Error("PetUpgradePopup is missing UI references.", this);
  // The list starts without rows. RebuildFoodEntries sets the count each time the popup is shown.
  _foodListView->Init(0, this,
                      [this](RecyclingList& list, int row) { return OnGetFoodRowItemByIndex(list, row); });
  if (_panel) {
    // Measured once, before FitPanel changes the panel. Taken later, a shrunk height would pass
    // for the full one and the panel could never grow back.
    _fullHeight = _panel->SizeDelta().y;
    _fullListHeight = _foodListView->Owner()->GetRect()->Size().y;
  }
  _hold.AlsoOverUI = true;
  _hold.ThresholdUnits = 0.05f;  // else he scrolls
  _hold.OnStateChanged.Add(this, &PetUpgradePopup::OnHold);
  Gestures::Add(&_hold);
}

void PetUpgradePopup::OnShowing() {
  UIPopup::OnShowing();
  _petData = PetDisplay::PlayerPets();
  _pet = PetOf<PetUpgradePopupParam>(*this);
  if (_petData && _pet) _pet = _petData->FindOwned(_pet->Uid);
  if (!HasReferences() || !_pet) return Hide(true);
  RebuildFoodEntries();
}

// The food -------------------------------------------------------------------------------------------------

void PetUpgradePopup::RebuildFoodEntries() {
  // The entries are made anew from what the player owns, so all earlier picks are dropped. Pets
  // come first, best ones on top, and eggs after them.
  std::vector<Pet> pets;
  std::vector<EggData> eggs;
  _petData->GetPetsOwned(pets);
  VelmoraPlayerPet::SortBestFirst(pets);
  _petData->GetEggsOwned(eggs);
  _foodEntries.clear();
  for (const Pet& pet : pets) {
    // A pet can't eat itself.
    if (pet == _pet) continue;
    _foodEntries.push_back({.Pet = pet, .IsEquipped = _petData->FindEquippedSlotByUid(pet->Uid) >= 0});
  }
  for (const EggData& egg : eggs) _foodEntries.push_back({.Type = FoodType::Egg, .Egg = egg});
  const int rows = UIPetInventoryRowItem::RowCount(static_cast<int>(_foodEntries.size()), _itemsPerRow);
  // The count is set before FitPanel, which reads the height of the object that holds the rows.
  _foodListView->SetCount(rows);
  FitPanel();
  RefreshList();
}

// An empty list has the place of a row.
void PetUpgradePopup::FitPanel() {
  if (!_panel) return;
  const float rowHeight = _rowTemplate->GetRect()->Size().y;
  const float listHeight = std::max(_rowTemplate->Parent()->GetRect()->Size().y, rowHeight);
  // The panel shrinks by what the list doesn't need and never grows past its full height. With a
  // panel of 900 and a list of 500, rows that take 300 give 700, while rows that take 800 leave it
  // at 900.
  _panel->SetSizeDelta({_panel->SizeDelta().x, _fullHeight + std::min(listHeight - _fullListHeight, 0.0f)});
}

void PetUpgradePopup::RefreshList() {
  // The header comes first, as it also collects the picks that the texts and the button depend on.
  RefreshHeader();
  _foodListView->RefreshShownRows();
}

RecyclingList::Row* PetUpgradePopup::OnGetFoodRowItemByIndex(RecyclingList& list, int rowIndex) {
  RecyclingList::Row* row = list.NewRow(_rowTemplate->Name());
  if (auto* cells = UIPetInventoryRowItem::Of(row, this, &PetUpgradePopup::OnFoodItemClicked)) {
    // Each cell is bound by its index into the food entries, the same index that comes back in
    // OnFoodItemClicked.
    cells->BindRow(rowIndex, static_cast<int>(_foodEntries.size()), _itemsPerRow,
                   [this](UIPetInventoryItem& view, int index) {
                     BindFoodItemAtIndex(view, _foodEntries[static_cast<size_t>(index)]);
                   });
  }
  return row;
}

void PetUpgradePopup::BindFoodItemAtIndex(UIPetInventoryItem& view, const FoodEntry& food) {
  if (food.Type == FoodType::Egg) {
    const ConfigPetEggRecord* record = PetHatching::FindRecord(food.Egg);
    view.BindEgg(food.Egg, record ? EnumName(record->Rarity) + " Egg" : "Egg");
  } else {
    view.BindPet(food.Pet, VelmoraPlayerPet::GetLevel(*food.Pet), food.IsEquipped);
  }
  view.BindSelected(food.IsSelected);
  // Pets in the team are listed but dimmed, since neither a tap nor a hold can pick them.
  view.SetDimmed(food.IsEquipped);
}

void PetUpgradePopup::OnFoodItemClicked(int index) {
  FoodEntry& food = _foodEntries[static_cast<size_t>(index)];
  if (food.IsEquipped) return;
  food.IsSelected = !food.IsSelected;
  RefreshList();
}

// Holding a piece of food picks all others of its kind, or unpicks them. The one under the finger follows
// when that is lifted, as after every tap.
void PetUpgradePopup::OnHold(Gesture& hold) {
  // Acts once, when the hold begins. Its later states would otherwise toggle the others again.
  if (hold.State() != GestureState::Began || !TakesTaps()) return;
  const std::vector<SceneObject*> below = Pointers::ObjectsAt(hold.Focus());
  auto* cell = below.empty() ? nullptr : below.front()->GetComponentInParent<UIPetInventoryItem>();
  // The finger may be on something that is no cell, or on a cell outside the food list, whose
  // index would mean nothing here.
  if (!cell || !cell->Owner()->IsChildOf(_foodListView->Owner())) return;
  const FoodEntry& held = _foodEntries[static_cast<size_t>(cell->ItemIndex())];
  if (held.IsEquipped) return;
  for (FoodEntry& food : _foodEntries) {
    // The others get the opposite of what the held one has now. If it is unpicked they are picked
    // at once, and the tap that ends the hold then picks it too, so all end up the same. Changing
    // it here as well would let that tap undo it.
    if (&food != &held && IsAlike(food, held)) food.IsSelected = !held.IsSelected;
  }
  PunchScale(cell->Owner(), {0.1f, 0.1f, 0}, 0.3f, 4, 0.5f).SetUnscaled();
  RefreshList();
}

// Whether `food` is of the same kind as `other`, and no further grown.
bool PetUpgradePopup::IsAlike(const FoodEntry& food, const FoodEntry& other) {
  // The types have to match before anything else is compared, because an egg entry has no pet to
  // look into.
  if (food.Type != other.Type || food.IsEquipped) return false;
  if (food.Type == FoodType::Egg) return food.Egg.Id == other.Egg.Id;
  // Holding a pet with 300 experience picks those of its type with 300 or 120, but not one with
  // 450, so nobody loses a further grown pet along with the small ones.
  return food.Pet->Type == other.Pet->Type && food.Pet->Exp <= other.Pet->Exp;
}

// What it would do -----------------------------------------------------------------------------------------

void PetUpgradePopup::RefreshHeader() {
  // Both lists are rebuilt from the entries at each refresh. Fed, DearestFood and Feed read them,
  // so they must be filled before any of these is called.
  _selectedPets.clear();
  _selectedEggs.clear();
  for (const FoodEntry& food : _foodEntries) {
    if (!food.IsSelected) continue;
    if (food.Type == FoodType::Egg) {
      _selectedEggs.push_back(food.Egg);
    } else {
      _selectedPets.push_back(food.Pet);
    }
  }
  // The level and stats to come are read from a fed copy. The real pet stays untouched until Feed.
  const PetData fed = Fed();
  const int level = VelmoraPlayerPet::GetLevel(*_pet), newLevel = VelmoraPlayerPet::GetLevel(fed);

  _petItem->BindPet(_pet, level);
  _txtLevel->SetText(Orvo::Format("Lv.{0}", level));
  ShowBonus(_txtLevelBonus, newLevel > level ? Orvo::Format("(+{0})", newLevel - level) : "");
  const PetStats now = _pet->GetPetStats(), then = fed.GetPetStats();
  ShowStat(_txtDamage, _txtDamageBonus, " Damage", now.Damage, then.Damage);
  ShowStat(_txtHealth, _txtHealthBonus, " Health", now.HP, then.HP);
  RefreshProgress(std::max(0, _pet->Exp), fed.Exp, newLevel);

  const size_t selected = _selectedPets.size() + _selectedEggs.size();
  _txtSelected->SetText(Orvo::Format("{0} Selected", selected));
  _btnUpgrade->SetInteractable(selected > 0 && !IsFullGrown());
  TellWhatItMeans();
}

// Gives a copy of the pet with the experience that the picked food would add. With nothing picked
// it still goes through the same sum.
PetData PetUpgradePopup::Fed() const {
  PetData fed = *_pet;
  const int gain = _petData->CalculateLevelUpExpGain(*_pet, _selectedPets, _selectedEggs);
  // Experience below zero counts as 0, so -5 and a gain of 40 make 40. The sum is done in double,
  // where two large ints can't overflow.
  fed.Exp = ToInt32(std::max(0.0, static_cast<double>(_pet->Exp)) + gain);
  return fed;
}

// Commoner eggs are everyday food.
PetUpgradePopup::Treat PetUpgradePopup::DearestFood() const {
  Treat dearest;
  // Pets count at any rarity, and the kind stays "pets" unless an egg beats them.
  for (const Pet& pet : _selectedPets) dearest.Rarity = std::max(dearest.Rarity, pet->GetRarity());
  for (const EggData& egg : _selectedEggs) {
    const ConfigPetEggRecord* record = PetHatching::FindRecord(egg);
    // The cast needs both rarity enums to use the same numbers for the same ranks. Whoever changes
    // one has to change the other.
    const auto rarity = static_cast<PetRarity>(record ? record->Rarity : EggRarity::None);
    // An egg has to be strictly rarer to take over, so a Legendary pet and a Legendary egg are
    // still named as pets.
    if (rarity >= PetRarity::Legendary && rarity > dearest.Rarity) dearest = {rarity, "eggs"};
  }
  return dearest;
}

bool PetUpgradePopup::IsFullGrown() const {
  const auto& levels = VelmoraConfigManager::PetLevelUp;
  // Full-grown means that the pet's level record is the last in the table. Without the table no
  // pet counts as full-grown.
  return levels && VelmoraPlayerPet::GetLevelRecord(*_pet) == levels->Records().Last();
}

// A team that is as rare has no use for one more of them.
bool PetUpgradePopup::IsLoss(PetRarity food) const {
  // Below Legendary, or if the rarities differ, it is a loss only when the food is rarer than the
  // pet that eats it. With nothing picked the food is None, which is no loss.
  if (food != _pet->GetRarity() || food < PetRarity::Legendary) return food > _pet->GetRarity();
  std::vector<Pet> team;
  _petData->GetEquippedPets(team);
  // Left are equals from Legendary on. Such a pet would still be of use if a place is free or
  // somebody in the team is less rare.
  return std::ssize(team) < _petData->GetUnlockedPetSlotCount() ||
         std::ranges::any_of(team, [food](const Pet& pet) { return pet->GetRarity() < food; });
}

void PetUpgradePopup::TellWhatItMeans() {
  if (!_txtUsesUp) return;
  // The order sets what matters most: first that food is wasted, then that something rare is used
  // up, and only then the gain or a hint.
  if (IsFullGrown()) return _txtUsesUp->SetText("It is full-grown: no pet has more levels.");
  const auto [rarest, kind] = DearestFood();
  if (IsLoss(rarest)) {
    const std::string gain = WhatPlayerGains();
    return _txtUsesUp->SetText(Orvo::Format("{0}<color=#C8342C>Uses up {1} {2}!</color>",
                                            gain.empty() ? "" : gain + "\n", EnumName(rarest), kind));
  }
  _txtUsesUp->SetText(WhatToFeed());
}

std::string PetUpgradePopup::WhatPlayerGains() const {
  std::vector<Pet> team;
  _petData->GetEquippedPets(team);
  // Only this list gets the grown copy in the pet's place. If the pet isn't in the team nothing is
  // replaced, and the team is compared with itself.
  std::ranges::replace(team, _pet, std::make_shared<PetData>(Fed()));
  return WhatIsFeltWith(team);
}

std::string PetUpgradePopup::WhatToFeed() const {
  if (const std::string gain = WhatPlayerGains(); !gain.empty()) return gain;
  VelmoraPrototypeGame* game = VelmoraPrototypeGame::Instance();
  // An heir is suggested only while no pet is picked, so the hint doesn't talk over a choice
  // already made.
  const auto heir = game && _selectedPets.empty() ? Chances(*game).BestHeir() : std::nullopt;
  if (!heir || heir->Pet != _pet) {
    // At least one entry has to be free to pick. An empty list gives false here too, as all_of is
    // true for it.
    const bool hasFood = !std::ranges::all_of(_foodEntries, &FoodEntry::IsEquipped);
    return hasFood ? "Tap its food, or hold one to pick all alike." : "Win eggs in Boss Rush to feed it.";
  }
  // An elder in the team can't be picked as food, so the text first asks to take it off.
  return Orvo::Format(_petData->FindEquippedSlotByUid(heir->Elder->Uid) < 0
                          ? "Feed it {0}: Lv.{1} at once!"
                          : "Take {0} off the team and feed it: Lv.{1}!",
                      heir->Elder->GetName(), heir->Level);
}

// Within the level that it would have.
void PetUpgradePopup::RefreshProgress(int currentExp, int newExp, int newLevel) {
  const auto& levels = VelmoraConfigManager::PetLevelUp;
  // A level without a record counts as 0 experience. That happens one past the last level.
  auto expOf = [&](int level) {
    const ConfigPetLevelUpRecord* record = levels ? levels->Get(level) : nullptr;
    return record ? std::max(0, record->GetExp(_pet->GetRarity())) : 0;
  };

  // The bar spans the level the pet would reach. With 100 for it and 250 for the next, 160
  // experience reads "60/150 xp". The upper end is at least one above the lower, also past the
  // last level, so the division below never meets zero.
  const int from = expOf(newLevel), to = std::max(from + 1, expOf(newLevel + 1));
  _sldProgress->SetLimits(static_cast<float>(from), static_cast<float>(to), false);
  _sldProgress->SetValue(static_cast<float>(newExp));
  const bool isLast = levels && !levels->Get(newLevel + 1);
  _txtProgress->SetText(isLast ? "MAX" : Orvo::Format("{0}/{1} xp", std::max(0, newExp - from), to - from));

  if (!_imgProgressCurrent) return;
  // In the same example a pet that has 130 now fills 30 of 150, or 0.2. If the food lifts it past
  // its level, its present experience lies below the lower end, the part becomes 0 and the image
  // is hidden.
  const float part = Clamp01(static_cast<float>(currentExp - from) / static_cast<float>(to - from));
  engine::RectTransform* rect = _imgProgressCurrent->GetRect();
  rect->Owner()->SetActive(part > 0);
  // The width is set by the anchors alone. The x offsets are zeroed below so that the edges lie
  // right on them, while the vertical layout is kept.
  rect->SetAnchors({0, rect->AnchorMin().y}, {part, rect->AnchorMax().y});
  rect->SetOffsetMin({0, rect->OffsetMin().y});
  rect->SetOffsetMax({0, rect->OffsetMax().y});
}

// Nobody should feed his best ones by mistake.
void PetUpgradePopup::OnBtnUpgradeClick() {
  if (!_pet || (_selectedPets.empty() && _selectedEggs.empty())) return;
  const auto [rarest, kind] = DearestFood();
  // Food no rarer than the pet is fed without asking, even where the text warned of a loss among
  // equals.
  if (rarest <= _pet->GetRarity() || !UIManager::Instance()) return Feed();
  UIManager::ShowMessage("Confirm",
                         Orvo::Format("{0} is only {1}.\nAre you sure you want to feed it {2} {3}?",
                                      _pet->GetName(), EnumName(_pet->GetRarity()), EnumName(rarest), kind),
                         UIMessageBox::MessageBoxType::Yes_No,
                         {this, [this](UIMessageBox::MessageBoxAction answer) {
                            if (answer == UIMessageBox::MessageBoxAction::Accept) Feed();
                            return true;
                          }});
}

void PetUpgradePopup::Feed() {
  // Level and gain are taken before LevelUp. Afterwards the pet has already grown, and the rebuild
  // clears the picks that the gain is worked out from.
  const int level = VelmoraPlayerPet::GetLevel(*_pet);
  const std::string gain = WhatPlayerGains();
  // On failure the entries aren't rebuilt, so the picks stay for another try.
  if (!_petData->LevelUp(*_pet, _selectedPets, _selectedEggs)) {
    return UIManager::ShowAlert("Cannot upgrade pet right now.", Orvo::UI::AlertType::Error);
  }
  PlaySound(VelmoraPlayerPet::GetLevel(*_pet) > level ? "level_up" : "upgrade_done");
  PunchScale(_petItem->Owner(), {0.15f, 0.15f, 0}, 0.5f, 5, 0.6f).SetUnscaled();
  RebuildFoodEntries();
  // Set last, because the rebuild writes its own hint into the same label and would replace what
  // was just gained.
  if (_txtUsesUp && !gain.empty()) _txtUsesUp->SetText(gain);
}

}  // namespace Quillora::UI
