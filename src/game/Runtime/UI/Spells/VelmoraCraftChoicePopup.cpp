/*
 * Asks the player which of two spells stays in a slot and which is sold. The game holds the
 * choice: Current() reads it anew, and the cards, labels and hints are worked out from that. Equip
 * swaps the two in the game and binds the window again, while Sell ends the choice and raises
 * OnChoiceResolved. Between OnShowing and OnHidden the window listens to the game's state changes,
 * and it closes itself when its spell is no longer the pending one. The second popup has a simpler
 * job: it shows the craft result it was given and reports the tap on Equip.
 */
#include "game/Runtime/UI/Spells/VelmoraCraftChoicePopup.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/Log.h"
#include "frameworks/core/Utils/Format.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "game/Runtime/Config/ItemTables.h"
#include "game/Runtime/Config/SpellTables.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"
#include "game/Runtime/Data/VelmoraUtils.h"
#include "game/Runtime/Systems/Advice.h"
#include "game/Runtime/Systems/VelmoraInventorySystem.h"

namespace Quillora::UI {

using namespace engine;
using Orvo::UI::UIManager;
using Orvo::UI::UIMessageBox;

DESCRIBE(VelmoraCraftChoicePopup) {
  BASE(UIPopup);
  FIELDS(_txtTitle, _txtSellValue, _txtPowerChange, _gainColor, _lossColor, _txtHint, _btnAuto,
         _objWillBeSold, _objRays, _objConfetti, _btnEquip, _btnSell, _equippedView, _craftedView, _game);
  METHODS(OnBtnAutoClick);
}
DESCRIBE(VelmoraCraftPendingEquipPopup) {
  BASE(UIPopup);
  FIELDS(_txtTitle, _btnEquip, _itemView);
}

namespace {

// Both limits are compared with ">", so 20 crafts still count as learning and 21 don't.
constexpr int CraftsToLearnTheButtons = 20, CraftsToTireOfSelling = 130;
constexpr float SwapSeconds = 0.25f;
constexpr const char* SellConfirmTitle = "Confirm";
constexpr const char* SellHigherRarityConfirmMessage =
    "This item is more powerful than the item that you have equipped.\nAre you sure you want to sell?";

void SetText(Button* button, const char* text) {
  if (auto* label = button->GetComponentInChildren<Label>()) label->SetText(text);
}

}  // namespace

// Bind and SwapPlaces use these without a check of their own. Bind tests _txtPowerChange,
// _objWillBeSold and _objRays itself, so those may be absent.
bool VelmoraCraftChoicePopup::HasReferences() const {
  return _txtTitle && _txtSellValue && _btnEquip && _btnSell && _equippedView && _craftedView;
}

void VelmoraCraftChoicePopup::OnInit() {
  UIPopup::OnInit();
  if (_btnEquip) _btnEquip->OnClick.Add(this, &VelmoraCraftChoicePopup::OnBtnEquipClick);
  if (_btnSell) _btnSell->OnClick.Add(this, &VelmoraCraftChoicePopup::OnBtnSellClick);
  // The layout's own values have to be read here, before OfferAuto moves the hint's edge and
  // SwapPlaces moves the cards.
  if (_txtHint) _firstHint = _txtHint->Text(), _hintEnd = _txtHint->GetRect()->OffsetMax();
  if (_equippedView) _equippedPlace = _equippedView->GetRect()->AnchoredPosition();
  if (_craftedView) _craftedPlace = _craftedView->GetRect()->AnchoredPosition();
}

void VelmoraCraftChoicePopup::OnShowing() {
  UIPopup::OnShowing();
  if (!HasReferences()) {
    Log::Error("VelmoraCraftChoicePopup is missing references. Assign all of them.", this);
    return Hide(true);
  }
  if (!_game) _game = VelmoraPrototypeGame::Instance();
  if (_game) _game->InitializeRuntime();

  // The choice may be settled before the window shows. What follows uses the conflict's items
  // without a null check, so it has to stop here.
  if (!_game || !_game->HasPendingCraftConflict()) return Hide(true);
  _game->OnStateChanged.Add(this, &VelmoraCraftChoicePopup::OnGameChanged);

  const VelmoraItem& crafted = *_game->GetPendingCraftConflict().CraftedItem;
  // The exchange stores the new number and hands back the old one. With 0 stored and spell 41
  // pending it returns 0, so this is a new question; opened again it returns 41 and nothing is
  // celebrated. It must run before GiveHint, since IsStillOpen and ExplainStat use _askedAbout
  // too.
  const bool celebrates =
      std::exchange(_askedAbout, crafted.InstanceId) != crafted.InstanceId && IsFirstOfItsRarity();
  if (_objConfetti) _objConfetti->SetActive(false);
  if (celebrates) Celebrate();
  Bind();
  GiveHint(crafted);
}

void VelmoraCraftChoicePopup::Celebrate() {
  if (_objConfetti) _objConfetti->SetActive(true);
  Orvo::UI::PlaySFX("reward");
}

// The last slot to get a spell of a rarity that takes days, and one that he will keep.
bool VelmoraCraftChoicePopup::HasCompletedRarity() const {
  const Choice choice = Current();
  const VelmoraRarity rarity = choice.Equipped->GetRarity();
  const VelmoraInventorySystem& inventory = *_game->Inventory();
  // Meant for the moment after a swap, when Equipped is already the new spell. The replaced one
  // must be less rare, so that this very craft filled the last gap. Empty slots are ruled out
  // before GetLowest is dereferenced.
  return choice.KeepsCrafted && rarity >= VelmoraRarity::Sacred && choice.Other->GetRarity() < rarity &&
         GainBySwap().Value <= 0 && std::ranges::count(inventory.GetAllSlots(), nullptr) == 0 &&
         inventory.GetLowest()->GetRarity() == rarity;
}

bool VelmoraCraftChoicePopup::IsStillOpen() const {
  // A pending conflict isn't enough: if another spell has taken its place, the number differs and
  // this window's question is over.
  return _game && _game->HasPendingCraftConflict() &&
         _game->GetPendingCraftConflict().CraftedItem->InstanceId == _askedAbout;
}

// Others may decide, too.
void VelmoraCraftChoicePopup::OnGameChanged() {
  if (!IsStillOpen()) return Hide(false);
  // The button's visibility is the only record that Auto was offered. Past the next check, this
  // rarity is no longer ticked, so the offer has done its work and can go.
  const bool wasOffered = _btnAuto && _btnAuto->Owner()->IsActive();
  if (!wasOffered ||
      _game->HasAutoCraftRarityFilter(_game->GetPendingCraftConflict().CraftedItem->GetRarity()))
    return;
  OfferAuto(false);
  if (GainBySwap().Value <= 0) _txtHint->SetText("Sell this one. From now on Auto does it for you!");
}

// Auto opens it over the button that stops it.
double VelmoraCraftChoicePopup::SecondsToNotice() const {
  const bool isExpected = !_game || !_game->IsAutoCraftEnabled();
  return isExpected ? UIPopup::SecondsToNotice() : TapTimes::ToSeeChange;
}

bool VelmoraCraftChoicePopup::IsFirstOfItsRarity() const {
  if (!_game || !_game->Inventory()) return false;
  const VelmoraCraftResult conflict = _game->GetPendingCraftConflict();
  const VelmoraRarity rarity = conflict.CraftedItem->GetRarity();
  // A copy, so that putting the old spell back below doesn't touch the real inventory.
  VelmoraItems worn = _game->Inventory()->GetAllSlots();
  // The slot counts with its old spell, also while the player tries the new one in it.
  worn[static_cast<size_t>(conflict.SlotIndex)] = conflict.ExistingItem;
  // Empty slots are skipped. An equal or higher rarity in any slot spoils it: with 2, 2 and 3
  // worn, a 3 is no first, but a 4 is.
  return std::none_of(worn.begin(), worn.end(),
                      [&](const Item& spell) { return spell && spell->GetRarity() >= rarity; });
}

// Once he knows what the buttons do, he learns what stands on the cards, and what auto-craft can do for him.
void VelmoraCraftChoicePopup::GiveHint(const VelmoraItem& crafted) {
  if (!_txtHint || !_game || !_game->Inventory() || !VelmoraConfigManager::NameAndDescription) return;
  // Starts from the plain hint without the button. The first case below that applies sets its text
  // and returns, so their order is their priority.
  _txtHint->SetText(_firstHint);
  OfferAuto(false);

  const bool sellsALot =
      _game->IsAutoCraftEnabled() || _game->Inventory()->TotalCraftCount() > CraftsToTireOfSelling;
  if (sellsALot && AutoCouldSell(crafted.GetRarity())) {
    OfferAuto(true);
    return _txtHint->SetText(Orvo::Format("Tired of selling? Untick {0} in Auto!",
                                          VelmoraUtils::GetDisplayName(crafted.GetRarity())));
  }

  // Comes before TellOfNewRarity, so that a rarer but weaker spell is explained rather than
  // praised.
  if (IsUnclear()) {
    return _txtHint->SetText(GainBySwap().Value > 0
                                 ? "A lower rank, but for now it makes you stronger!"
                                 : "A higher rank, but weaker so far. The next ones come at higher levels, "
                                   "even if you sell this one!");
  }

  if (const std::string text = TellOfNewRarity(crafted); !text.empty()) return _txtHint->SetText(text);

  const std::vector<std::string> changes = ChangesBySwap();
  // A single change already stands next to the power in Bind, so only two or more are listed here.
  if (GainBySwap().Value > 0 && changes.size() > 1) {
    return _txtHint->SetText(Orvo::Format("On the whole it makes you stronger:\n{0}",
                                          fmt::format("{}", fmt::join(changes, ", "))));
  }

  if (IsMisleading()) {
    return _txtHint->SetText(Orvo::Format(GainBySwap().Value > 0
                                              ? "Less {0}, but its extra stats make you stronger!"
                                              : "More {0}, but your old one's extra stats make you stronger!",
                                          VelmoraSpellCompareItemView::BuildMainStatData(crafted).StatType));
  }

  // Compares pointers: the equipped spell has to be the very one that GetLowest returns, not just
  // one as weak.
  if (GainBySwap().Value > 0 && Current().Equipped == _game->Inventory()->GetLowest() &&
      _game->Inventory()->TotalCraftCount() > CraftsToLearnTheButtons) {
    return _txtHint->SetText(
        Orvo::Format("{0} was your weakest element.\nThis one helps!", crafted.GetElement()));
  }

  // Numbers 1, 7 and 13 get this hint, 2 to 6 don't. As it goes by the number and not by chance, a
  // choice opened again doesn't flip between hints for this reason.
  if (_game->IsAutoCraftEnabled() && crafted.InstanceId % 6 == 1) {
    return _txtHint->SetText("Close this window to pause Auto. The spell waits for you.");
  }

  // Beginners keep _firstHint, which tells them about the buttons. It also stays if ExplainStat
  // has no text.
  if (_game->Inventory()->TotalCraftCount() <= CraftsToLearnTheButtons) return;
  if (const std::string text = ExplainStat(); !text.empty()) _txtHint->SetText(text);
}

// How many of his slots would have a spell of a rarity that takes days.
std::string VelmoraCraftChoicePopup::TellOfNewRarity(const VelmoraItem& crafted) const {
  const Choice choice = Current();
  const VelmoraRarity rarity = crafted.GetRarity();
  if (rarity < VelmoraRarity::Sacred || choice.KeepsCrafted || choice.Equipped->GetRarity() >= rarity)
    return {};
  const VelmoraItems& worn = _game->Inventory()->GetAllSlots();
  // The check above made sure that the spell to be replaced is less rare, so it isn't counted and
  // the new one adds exactly one. With two others in six slots the text says 3 of 6.
  const auto others = std::ranges::count_if(
      worn, [rarity](const Item& spell) { return spell && spell->GetRarity() >= rarity; });
  const std::string name = VelmoraUtils::GetDisplayName(rarity);
  return others == 0
             ? Orvo::Format("Your first {0}!\nEach level of your book brings more of them.", name)
             : Orvo::Format("With it, {0} of your {1} spells are {2}!", others + 1, worn.size(), name);
}

// Names a stat that speaks for the spell to be kept.
std::string VelmoraCraftChoicePopup::ExplainStat() const {
  const Choice choice = Current();
  const bool isOtherBetter = GainBySwap().Value > 0;
  const VelmoraItem &better = isOtherBetter ? *choice.Other : *choice.Equipped,
                    &worse = isOtherBetter ? *choice.Equipped : *choice.Other;
  // "Power" is always a candidate, so the list is never empty and the modulo below can't divide by
  // zero.
  std::vector<std::string> stats = {"Power"};
  const Gain main = VelmoraSpellCompareItemView::BuildMainStatData(better);
  if (main.Value > VelmoraSpellCompareItemView::BuildMainStatData(worse).Value)
    stats.push_back(main.StatType);
  for (const VelmoraSpellSubStat& stat : better.SubStats) {
    // A stat is left out if the weaker spell has the same type with at least that value: 5 against
    // 5 says nothing for the better one, 5 against 3 does.
    const bool isMatched = std::ranges::any_of(worse.SubStats, [&stat](const VelmoraSpellSubStat& other) {
      return other.Type == stat.Type && other.Value >= stat.Value;
    });
    if (!isMatched) stats.push_back(EnumName(stat.Type));
  }
  // Picked by the spell's number, so that different spells teach different stats. Number 7 with
  // three candidates takes index 1.
  const std::string& stat = stats[static_cast<size_t>(_askedAbout) % stats.size()];
  const auto* text = VelmoraConfigManager::NameAndDescription->Get(stat + "_hint");
  return text ? text->Description : "";
}

// Whether auto-craft could sell this spell without asking, as it can nearly all others of its rarity.
bool VelmoraCraftChoicePopup::AutoCouldSell(VelmoraRarity rarity) const {
  const ConfigProbabilityLevelRecord* book = _game->Probability()->CurrentConfig();
  // The rarity must still be ticked, or there would be nothing to untick. The book is tested for
  // null before its chance is read, and a spell that would make the player stronger is never a
  // case for Auto.
  return _game->IsAutoCraftFeatureUnlocked() && _game->HasAutoCraftRarityFilter(rarity) && book &&
         book->ChanceOf(rarity) > 0 && GainBySwap().Value <= 0 && !Chances(*_game).IsWorthAsking(rarity);
}

void VelmoraCraftChoicePopup::OfferAuto(bool isOffered) {
  if (!_btnAuto) return;
  _btnAuto->Owner()->SetActive(isOffered);
  // The label follows the same test as OnBtnAutoClick: while Auto runs, a tap unticks the rarity,
  // otherwise it opens the settings.
  SetText(_btnAuto, _game->IsAutoCraftEnabled() ? "Untick" : "Auto");
  // Reckoned from the remembered edge, not the current one, so repeated calls don't shrink the
  // hint further. With an edge at -20 and a button 120 wide it goes to -140, and back to -20.
  const float room = isOffered ? _btnAuto->GetRect()->SizeDelta().x : 0;
  _txtHint->GetRect()->SetOffsetMax(_hintEnd - Vector2{room, 0});
}

void VelmoraCraftChoicePopup::OnBtnAutoClick() {
  if (!IsStillOpen()) return;
  if (!_game->IsAutoCraftEnabled()) return ShowPopup(PopupName::VelmoraAutoCraftSetting);
  const auto rarity = static_cast<int>(_game->GetPendingCraftConflict().CraftedItem->GetRarity());
  // Rarity n has bit n - 1, so its value must be at least 1. For rarity 3 the bit is 4, and a mask
  // of 15 becomes 11.
  _game->SetAutoCraftRarityFilterMask(_game->AutoCraftRarityFilterMask() & ~(1 << (rarity - 1)));
}

VelmoraCraftChoicePopup::Choice VelmoraCraftChoicePopup::Current() const {
  VelmoraCraftResult conflict;
  Choice choice;
  // With nothing to decide, both items are null and the slot is -1. Callers that may run in that
  // state test Other first.
  if (!_game || !_game->TryGetPendingCraftPreview(conflict, choice.Equipped, choice.Slot)) return {};
  // Decided by pointer. While the new spell is being tried on it is Equipped, and the old one
  // becomes the one to sell.
  choice.KeepsCrafted = choice.Equipped == conflict.CraftedItem;
  choice.Other = choice.KeepsCrafted ? conflict.ExistingItem : conflict.CraftedItem;
  return choice;
}

// Runs on showing and again after each swap. It needs an open choice, because it dereferences both
// items.
void VelmoraCraftChoicePopup::Bind() {
  const Choice choice = Current();
  _txtTitle->SetText("Slot occupied - choose Equip or Sell");
  _txtSellValue->SetText(
      Orvo::Format("Sell reward: +{0} Gold", _game->Inventory()->GetSellGold(choice.Other)));
  _equippedView->Bind(choice.Equipped, choice.Other, true, choice.KeepsCrafted);
  _craftedView->Bind(choice.Equipped, choice.Other, false, !choice.KeepsCrafted);

  // Here the main stat speaks for the spell that is weaker on the whole, so its trend would
  // contradict the power line.
  if (IsMisleading()) {
    _equippedView->QuietTrend();
    _craftedView->QuietTrend();
  }

  // The reference keeps the returned temporary alive until the end of the method.
  const auto& [what, gain] = GainBySwap();
  if (_txtPowerChange) {
    const std::vector<std::string> felt = what == "Power" ? ChangesBySwap() : std::vector<std::string>();
    // The sign is written by hand, hence the absolute value: -35 gives " -" and 35. A gain of 0 is
    // shown with a plus and in the gain colour.
    _txtPowerChange->SetText(what + (gain < 0 ? " -" : " +") + VelmoraUtils::FormatNumber(std::fabs(gain)) +
                             (felt.size() == 1 ? ", " + felt.front() : ""));
    _txtPowerChange->SetColor(gain < 0 ? _lossColor : _gainColor);
  }
  if (_objWillBeSold) _objWillBeSold->SetActive(choice.KeepsCrafted);
  if (_objRays) _objRays->SetActive(choice.Other->GetRarity() > choice.Equipped->GetRarity());
  SetText(_btnEquip, choice.KeepsCrafted ? "Swap back" : "Equip new");
  SetText(_btnSell, choice.KeepsCrafted ? "Sell old" : "Sell new");
  // The golden button leaves the player with the stronger spell. If that is the less rare one, he has to
  // weigh.
  const bool isUnclear = IsUnclear();
  // At a gain of 0 a swap brings nothing, so Sell is the main button. When it is unclear, neither
  // is.
  SetMain(_btnEquip, gain > 0 && !isUnclear);
  SetMain(_btnSell, gain <= 0 && !isUnclear);
}

bool VelmoraCraftChoicePopup::IsUnclear() const {
  const Choice choice = Current();
  if (!choice.Other) return false;
  const auto ranks = choice.Other->GetRarity() <=> choice.Equipped->GetRarity();
  // A gain of 0 counts as a reason to keep the equipped spell, so a rarer one that is merely as
  // strong is unclear as well.
  return GainBySwap().Value > 0 ? ranks < 0 : ranks > 0;
}

VelmoraCraftChoicePopup::Gain VelmoraCraftChoicePopup::GainBySwap() const {
  const Choice choice = Current();
  if (!choice.Other) return {};
  // Both spells are reckoned in the same slot, so the difference comes from the swap alone. A
  // positive result speaks for the other spell: 1200 against 1150 gives 50.
  const int power =
      _game->PowerWith(choice.Slot, choice.Other) - _game->PowerWith(choice.Slot, choice.Equipped);
  if (power != 0) return {"Power", static_cast<double>(power)};
  // Only at equal power does the main stat decide: 40 on the other spell against 45 on the
  // equipped one gives -5.
  Gain gain = VelmoraSpellCompareItemView::BuildMainStatData(*choice.Other);
  gain.Value -= VelmoraSpellCompareItemView::BuildMainStatData(*choice.Equipped).Value;
  return gain;
}

bool VelmoraCraftChoicePopup::IsMisleading() const {
  const Choice choice = Current();
  if (!choice.Other) return false;
  const double more = VelmoraSpellCompareItemView::BuildMainStatData(*choice.Other).Value -
                      VelmoraSpellCompareItemView::BuildMainStatData(*choice.Equipped).Value;
  // At equal power GainBySwap is this same difference, so the two can't disagree and the result is
  // false.
  return GainBySwap().Value > 0 ? more < 0 : more > 0;
}

std::vector<std::string> VelmoraCraftChoicePopup::ChangesBySwap() const {
  const Choice choice = Current();
  // Runs from the equipped spell to the other one, so the direction turns round with each swap.
  return _game->StrengthWith(choice.Slot, choice.Other)
      .ChangesSince(_game->StrengthWith(choice.Slot, choice.Equipped));
}

// The cards have changed their contents already: each flies home from where the other one is.
void VelmoraCraftChoicePopup::SwapPlaces() {
  // Without this, a quick second tap would leave two tweens pulling at the same card.
  _equippedFlight.Kill();
  _craftedFlight.Kill();
  auto *equipped = _equippedView->GetRect(), *crafted = _craftedView->GetRect();
  // Uses the places remembered in OnInit, not the current ones, so a swap in mid-flight still ends
  // with each card at home.
  equipped->SetAnchoredPosition(_craftedPlace);
  crafted->SetAnchoredPosition(_equippedPlace);
  _equippedFlight = AnchorMoveTo(equipped, _equippedPlace, SwapSeconds).SetEase(Ease::OutCubic).SetUnscaled();
  _craftedFlight = AnchorMoveTo(crafted, _craftedPlace, SwapSeconds).SetEase(Ease::OutCubic).SetUnscaled();
}

void VelmoraCraftChoicePopup::OnBtnEquipClick() {
  if (!_equipGuard.IsMeant() || !IsStillOpen()) return;
  // Has to be read before the swap; afterwards it would describe the way back.
  const std::vector<std::string> changes = ChangesBySwap();
  // If the game refuses, nothing on the window changes. Once it agrees, Equipped and Other have
  // traded roles for all that follows.
  if (!_game->SetPendingCraftEquipped(Current().Other)) return;
  _equipGuard.ButtonHasChanged();
  Bind();
  const VelmoraRarity rarity = Current().Equipped->GetRarity();
  // The exchange runs only when the set is complete. Swapping back and forth therefore doesn't
  // celebrate the same rarity twice.
  const bool isComplete = HasCompletedRarity() && std::exchange(_completed, rarity) != rarity;
  if (isComplete) Celebrate();
  if (_txtHint && isComplete) {
    OfferAuto(false);
    _txtHint->SetText(Orvo::Format("All your spells are {0} now!\nSell the old one!",
                                   VelmoraUtils::GetDisplayName(rarity)));
  } else if (_txtHint) {
    OfferAuto(false);
    const bool isNew = Current().KeepsCrafted;
    // This is the gain after the swap: above 0 means that he has just put on the weaker spell.
    _txtHint->SetText(
        GainBySwap().Value > 0
            ? "The other one is stronger!"
            : Orvo::Format("The {0} one is equipped{1}.\nNow sell the {2} one!", isNew ? "new" : "old",
                           fmt::format("{}{}", changes.empty() ? "" : ":\n", fmt::join(changes, ", ")),
                           isNew ? "old" : "new"));
  }
  SwapPlaces();
  Orvo::UI::PlaySFX("equip");
}

void VelmoraCraftChoicePopup::OnBtnSellClick() {
  if (!IsStillOpen()) return;
  // He meant to sell the weaker one, which has just come back.
  if (GainBySwap().Value > 0 && !_equipGuard.IsMeant()) return;
  const Choice choice = Current();
  const bool sellsTheRarer = choice.Other->GetRarity() > choice.Equipped->GetRarity();
  if (!sellsTheRarer || !UIManager::Instance()) return ResolvePendingCraftSell();
  UIManager::ShowMessage(SellConfirmTitle, SellHigherRarityConfirmMessage,
                         UIMessageBox::MessageBoxType::Yes_No,
                         {this, [this, sold = choice.Other](UIMessageBox::MessageBoxAction answer) {
                            const bool isSure = answer == UIMessageBox::MessageBoxAction::Accept;
                            // The spells may have been swapped or the choice settled while the
                            // question was open, so the answer counts only for the spell it was
                            // about. The captured pointer keeps that spell alive, so no new one
                            // can turn up at its address.
                            if (isSure && Current().Other == sold) ResolvePendingCraftSell();
                            return true;
                          }});
}

void VelmoraCraftChoicePopup::ResolvePendingCraftSell() {
  // Read before the sale, as the choice it comes from is gone afterwards.
  const bool keepsCrafted = Current().KeepsCrafted;
  int soldGold = 0;
  // Listeners hear only of a sale that the game has carried out. Closing is left to OnGameChanged.
  if (_game->ResolvePendingCraftSell(soldGold)) OnChoiceResolved(keepsCrafted, soldGold);
}

void VelmoraCraftChoicePopup::OnHidden() {
  UIPopup::OnHidden();
  if (_game) _game->OnStateChanged.Remove(this, &VelmoraCraftChoicePopup::OnGameChanged);
}

void VelmoraCraftPendingEquipPopup::OnInit() {
  UIPopup::OnInit();
  if (_btnEquip) _btnEquip->OnClick.Add(this, &VelmoraCraftPendingEquipPopup::OnBtnEquipClick);
}

void VelmoraCraftPendingEquipPopup::OnShowing() {
  UIPopup::OnShowing();
  if (!_txtTitle || !_btnEquip || !_itemView) {
    Log::Error(
        "VelmoraCraftPendingEquipPopup is missing references. Assign title, equip button and item view.",
        this);
    return Hide(true);
  }
  auto* craft = ParameterAs<VelmoraCraftResult>();
  // Copied, so the window doesn't depend on how long the caller keeps its result.
  _pendingCraftResult = craft ? *craft : VelmoraCraftResult::Failed;
  if (!HasCraft()) return Hide(true);
  _txtTitle->SetText("New spell crafted");
  // There is no equipped spell to compare with, so the card gets null and shows the new one.
  _itemView->Bind(nullptr, _pendingCraftResult.CraftedItem, false, true);
}

void VelmoraCraftPendingEquipPopup::OnBtnEquipClick() {
  if (!HasCraft()) return;
  // Listeners get a copy: if one of them hides the window, OnHidden overwrites the member while
  // they may still be reading.
  OnEquipConfirmed(VelmoraCraftResult(_pendingCraftResult));
  Hide(false);
}

void VelmoraCraftPendingEquipPopup::OnHidden() {
  UIPopup::OnHidden();
  _pendingCraftResult = VelmoraCraftResult::Failed;
}

}  // namespace Quillora::UI
