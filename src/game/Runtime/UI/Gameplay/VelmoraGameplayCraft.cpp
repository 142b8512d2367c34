#include "game/Runtime/UI/Gameplay/VelmoraGameplayCraft.h"

#include "engine/app/Device.h"
#include "engine/base/Log.h"
#include "engine/time/Time.h"
#include "engine/ui/Fades.h"
#include "frameworks/core/Utils/Format.h"
#include "frameworks/core/Utils/QDUtils.h"
#include "frameworks/ui/UIAnimation/UIAnimation.h"
#include "frameworks/ui/UIButton/UIButton.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "game/Runtime/Data/VelmoraUtils.h"
#include "game/Runtime/Dungeon/VelmoraDungeonRuntimeService.h"
#include "game/Runtime/Systems/CurrencyWallet.h"
#include "game/Runtime/UI/CommonControls.h"
#include "game/Runtime/UI/Gameplay/VelmoraAutoCraftPump.h"
#include "game/Runtime/UI/Gameplay/VelmoraGameplayPopup.h"
#include "game/Runtime/UI/Spells/VelmoraCraftChoicePopup.h"
#include "game/Runtime/UI/Spells/VelmoraSpellInfoPopup.h"

namespace Quillora::UI {

using namespace engine;
using Orvo::Format;
using Orvo::UI::UIManager;
using PendingCraftType = VelmoraPrototypeGame::PendingCraftType;

DESCRIBE(VelmoraGameplayCraft) {
  FIELDS(_btnCraft, _objCraftContainer, _txtCraftResult, _craftResultGroup, _bookMagic, _craftReveal,
         _sellGoldBurstEffect, _pendingCraftItem, _useManualEquipPopupForNonConflictCraft, _manualEquipPopup,
         _enableCraftButtonHaptic, _craftButtonHapticCooldownSeconds, _craftButtonHapticDurationMilliseconds,
         _craftButtonHapticIntensityNormalized);
}

namespace {
constexpr float CRAFT_RESULT_RESOLVE_DELAY_SECONDS = 0.1f;
constexpr float AUTO_SELL_DELAY_SECONDS = 0.3f;
constexpr float ResultTextSeconds = 2;
constexpr float PassingTextSeconds = 0.2f;  // what is replaced sooner would only flicker
}  // namespace

void VelmoraGameplayCraft::OnWake() {
  _screen = GetComponent<VelmoraGameplayPopup>();
  _autoCraft = GetComponent<VelmoraAutoCraftPump>();
}

VelmoraPrototypeGame* VelmoraGameplayCraft::Game() const {
  return _screen ? _screen->Game() : nullptr;
}

bool VelmoraGameplayCraft::HasReferences() const {
  return _btnCraft && _txtCraftResult && _pendingCraftItem && _sellGoldBurstEffect;
}

bool VelmoraGameplayCraft::CanBePressed() const {
  return _btnCraft && _btnCraft->Owner()->IsActiveInHierarchy();
}

void VelmoraGameplayCraft::Begin() {
  _nextCraftHapticAt = 0;
  BindPopups();
  SetBookMagicIdle();
  if (_btnCraft) _btnCraft->SetInteractable(true);
}

void VelmoraGameplayCraft::End() {
  UnbindPopups();
  FinishAtOnce();
  if (_sellGoldBurstEffect) _sellGoldBurstEffect->StopAndReset();
}

// While the game is away nobody watches, and it may never come back.
void VelmoraGameplayCraft::OnPause(bool paused) {
  if (paused) FinishAtOnce();
}

// Texts ----------------------------------------------------------------------------------------------------

void VelmoraGameplayCraft::ShowResultText(const std::string& text) {
  if (_txtCraftResult) _txtCraftResult->SetText(text);
  if (!_craftResultGroup) return;
  _craftResultFade.Kill();
  _craftResultGroup->SetAlpha(0);
  Sequence fade;
  fade.AppendInterval(PassingTextSeconds);
  fade.Append(FadeTo(_craftResultGroup, 1, 0.25f).SetEase(Ease::InQuad));
  fade.AppendInterval(ResultTextSeconds);
  fade.Append(FadeTo(_craftResultGroup, 0, 0.4f));
  _craftResultFade = fade.SetUnscaled();
}

std::string VelmoraGameplayCraft::BuildCraftResultText(const VelmoraItem& item) {
  return Format("Craft: {0} {1} Lv.{2}", VelmoraSpellCompareItemView::NameOf(item), item.GetRarity(),
                item.Level);
}

std::string VelmoraGameplayCraft::BuildEquippedText(const VelmoraItem& item) {
  const Color color = VelmoraSpellRarityColorPalette().GetColor(item.GetRarity());
  return Format("Crafted <color={0}>[{1}] {2}</color>!", Orvo::QDUtils::ColorToHex(color),
                VelmoraUtils::GetDisplayName(item.GetRarity()), VelmoraSpellCompareItemView::NameOf(item));
}

std::string VelmoraGameplayCraft::BuildChoicePrompt(const VelmoraItem& item) {
  return VelmoraSpellCompareItemView::NameOf(item) + " crafted. Slot occupied, choose Equip or Sell.";
}

// One craft ------------------------------------------------------------------------------------------------

static std::string WhereEssenceIs() {
  auto* dungeons = VelmoraDungeonRuntimeService::Instance();
  const auto* thief = dungeons ? dungeons->TryGetMode("HammerThief") : nullptr;
  UnlockPoint gate;
  const bool hasThief =
      thief && dungeons->IsModeUnlockedByMainProgress(*thief, gate) && dungeons->HasKeysForMode(*thief);
  return hasThief ? "Win essence from the Hammer Thief in Dungeons!" : "Look into the chest for essence!";
}

void VelmoraGameplayCraft::OnBtnCraftClick() {
  if (!Game() || IsAnimating() || HandleCraftBlockedByPendingCraft()) return;
  VelmoraCraftResult result;
  if (!Game()->CraftVelmora(result)) {
    if (HandleCraftBlockedByPendingCraft()) return;
    ShowResultText("Craft failed (Need Essence)");
    if (UIManager::Instance()) UIManager::ShowAlert(WhereEssenceIs(), Orvo::UI::AlertType::Normal);
    return;
  }
  TryPlayCraftButtonHaptic();
  _unapplied = result;
  _sequence = StartRoutine(PlayCraftResultSequence(std::move(result), false, true));
}

void VelmoraGameplayCraft::PlayAutoCraftResult(VelmoraCraftResult result, bool isFirst) {
  _unapplied = result;
  _sequence = StartRoutine(PlayCraftResultSequence(std::move(result), true, isFirst));
}

bool VelmoraGameplayCraft::IsBusy() const {
  return IsAnimating() || (_sellGoldBurstEffect && _sellGoldBurstEffect->IsPlaying());
}

Routine VelmoraGameplayCraft::PlayCraftResultSequence(VelmoraCraftResult result, bool triggeredByAutoCraft,
                                                      bool playForgeAnimation) {
  if (!triggeredByAutoCraft) ShowReveal(result);
  if (playForgeAnimation && _bookMagic && _bookMagic->Player().Play("forge", false)) {
    co_await Until(this, [this] { return !_bookMagic || _bookMagic->Player().IsComplete(); });
  }
  const bool equipsByHand = !triggeredByAutoCraft && ShouldUseManualEquipPopupFlow(result);
  if (result.RequiresChoice) {
    ShowResultText(BuildChoicePrompt(*result.CraftedItem));
  } else {
    ShowResultText(Format(equipsByHand ? "{0} (showing Equip in {1:0.0}s)" : "{0} (auto-equip in {1:0.0}s)",
                          BuildCraftResultText(*result.CraftedItem), CRAFT_RESULT_RESOLVE_DELAY_SECONDS));
  }
  co_await RealSeconds(CRAFT_RESULT_RESOLVE_DELAY_SECONDS);

  if (playForgeAnimation) SetBookMagicIdle();
  if (equipsByHand) {
    ParkForManualEquip();
  } else if (!Apply()) {
    ShowResultText("Craft failed");
  } else if (Game()->HasPendingCraftConflict()) {
    co_await SettleConflict(Game()->GetPendingCraftConflict(), triggeredByAutoCraft);
  } else {
    ShowResultText(BuildEquippedText(*result.CraftedItem));
    UISpellSlot* slot = _screen->FindSlot(result.SlotIndex);
    if (slot && triggeredByAutoCraft) slot->Punch();
  }
  _screen->Refresh();
  if (triggeredByAutoCraft && _autoCraft) _autoCraft->HandleResultPlayed();
}

// Auto-craft sells by itself what the player doesn't want to see; else he has to choose.
Routine VelmoraGameplayCraft::SettleConflict(VelmoraCraftResult conflict, bool triggeredByAutoCraft) {
  if (triggeredByAutoCraft && _autoCraft && _autoCraft->ShouldDelayAutoSellPendingConflict(conflict)) {
    ShowResultText(Format("{0} (auto sell in {1:0.0}s)", BuildCraftResultText(*conflict.CraftedItem),
                          AUTO_SELL_DELAY_SECONDS));
    _screen->Refresh();
    co_await RealSeconds(AUTO_SELL_DELAY_SECONDS);
    if (!Game()->HasPendingCraftConflict()) co_return;
  } else {
    ShowResultText(BuildChoicePrompt(*conflict.CraftedItem));
  }
  int soldGold = 0;
  if (!_autoCraft || !_autoCraft->TryResolveAutoCraftConflict(conflict, soldGold)) {
    // He may have opened another window meanwhile.
    co_await Until(this, [] { return UIManager::GetVisiblePopupCount() <= 1; });
    ShowPendingCraftPopup(conflict, PendingCraftType::ConflictChoice);
  } else if (_sellGoldBurstEffect) {
    _screen->Refresh();
    co_await _sellGoldBurstEffect->PlayBlocking(soldGold);
  }
}

// Into its slot, or to the player's choice if that is taken.
bool VelmoraGameplayCraft::Apply() {
  const VelmoraCraftResult result = *std::exchange(_unapplied, {});
  if (!Game() || !Game()->ApplyCraftResult(result)) return false;
  if (!Game()->HasPendingCraftConflict()) Game()->EquipSlot(result.SlotIndex);
  return true;
}

void VelmoraGameplayCraft::ParkForManualEquip() {
  const VelmoraCraftResult result = *std::exchange(_unapplied, {});
  Game()->SetPendingManualEquipCraft(result);
  ShowPendingCraftPopup(result, PendingCraftType::ManualEquip);
  ShowResultText(BuildCraftResultText(*result.CraftedItem) +
                 (_craftPendingEquipPopup ? " - tap Equip" : " pending Equip"));
}

void VelmoraGameplayCraft::FinishAtOnce() {
  // A conflict left to the player is still his: only one that was being settled is settled here.
  const bool wasPlaying = IsAnimating() || _unapplied;
  StopRoutine(_sequence);
  if (_craftReveal) _craftReveal->StopAndReset();
  SetBookMagicIdle();
  if (!wasPlaying) return;
  if (_unapplied && ShouldUseManualEquipPopupFlow(*_unapplied)) {
    Game()->SetPendingManualEquipCraft(*std::exchange(_unapplied, {}));
  } else if ((!_unapplied || Apply()) && Game()->HasPendingCraftConflict() && _autoCraft) {
    int soldGold;
    _autoCraft->TryResolveAutoCraftConflict(Game()->GetPendingCraftConflict(), soldGold);
  }
  _screen->Refresh();
}

void VelmoraGameplayCraft::ShowReveal(const VelmoraCraftResult& result) {
  Orvo::UI::PlaySFX("craft_start");
  if (!_craftReveal) return;
  UISpellSlot* slot = _screen->FindSlot(result.SlotIndex);
  if (result.RequiresChoice || ShouldUseManualEquipPopupFlow(result) || !slot) {
    const SceneObject* place = _pendingCraftItem ? _pendingCraftItem->Owner() : nullptr;
    return _craftReveal->Play(*result.CraftedItem, place, {});
  }
  _craftReveal->Play(*result.CraftedItem, slot->Owner(), {slot, [slot] {
                                                            slot->Punch();
                                                            Orvo::UI::PlaySFX("equip");
                                                          }});
}

bool VelmoraGameplayCraft::ShouldUseManualEquipPopupFlow(const VelmoraCraftResult& result) const {
  return _useManualEquipPopupForNonConflictCraft && !result.RequiresChoice && result.CraftedItem;
}

// Crafts that wait for the player --------------------------------------------------------------------------

void VelmoraGameplayCraft::Refresh() {
  VelmoraCraftResult craft;
  PendingCraftType type;
  const bool waits = Game() && Game()->TryGetPendingCraft(craft, type) && craft.CraftedItem;
  if (_objCraftContainer) _objCraftContainer->SetActive(!waits);
  if (auto* look = _btnCraft ? _btnCraft->GetComponent<Orvo::UI::UIButtonLook>() : nullptr) {
    const bool canPay = Game() && Game()->Wallet()->Get(CurrencyType::Essence) > 0;
    look->Kind = canPay ? Orvo::UI::UIButtonKind::Primary : Orvo::UI::UIButtonKind::Disabled;
  }
  if (!_pendingCraftItem) return;
  _pendingCraftItem->Owner()->SetActive(waits);
  if (!waits || craft.CraftedItem == _shownPendingItem) return;
  _shownPendingItem = craft.CraftedItem;
  _pendingCraftItem->Bind(CommonIcons::RarityDisc(_shownPendingItem.get()),
                          CommonIcons::SpellIcon(_shownPendingItem.get()), true,
                          {this, [this] { OnPendingCraftItemClick(); }});
}

bool VelmoraGameplayCraft::HandleCraftBlockedByPendingCraft() {
  VelmoraCraftResult craft;
  PendingCraftType type;
  if (!Game()->TryGetPendingCraft(craft, type) || !craft.CraftedItem) return false;
  ShowResultText(type == PendingCraftType::ManualEquip ? "Pending spell waiting for Equip"
                                                       : BuildChoicePrompt(*craft.CraftedItem));
  ShowPendingCraftPopup(craft, type);
  return true;
}

void VelmoraGameplayCraft::OnPendingCraftItemClick() {
  VelmoraCraftResult craft;
  PendingCraftType type;
  if (Game() && Game()->TryGetPendingCraft(craft, type)) ShowPendingCraftPopup(craft, type);
}

void VelmoraGameplayCraft::ShowPendingCraftPopup(const VelmoraCraftResult& craft, PendingCraftType type) {
  const bool isChoice = type == PendingCraftType::ConflictChoice;
  const std::string name =
      isChoice ? PopupNameExtensions::ToConfigName(PopupName::VelmoraCraftChoice) : ManualEquipPopupName();
  if (!UIManager::Instance()) {
    if (isChoice) Log::Warning("UIManager not found. Cannot show VelmoraCraftChoice popup.", this);
    return;
  }
  if (name.empty()) return;
  UIManager::ShowPopup(name, craft);
  BindPopups();
}

std::string VelmoraGameplayCraft::ManualEquipPopupName() const {
  return PopupNameExtensions::ToConfigName(_manualEquipPopup);
}

// Popups are made when they are first shown; from then on they are listened to once.
void VelmoraGameplayCraft::BindPopups() {
  UnbindPopups();
  UIManager* manager = UIManager::Instance();
  if (!manager) return;
  _craftChoicePopup = dynamic_cast<VelmoraCraftChoicePopup*>(
      manager->GetPopup(PopupNameExtensions::ToConfigName(PopupName::VelmoraCraftChoice)));
  if (_craftChoicePopup) {
    _craftChoicePopup->OnChoiceResolved.Add(this, &VelmoraGameplayCraft::HandleCraftChoiceResolved);
  }
  _craftPendingEquipPopup =
      dynamic_cast<VelmoraCraftPendingEquipPopup*>(manager->GetPopup(ManualEquipPopupName()));
  if (_craftPendingEquipPopup) {
    _craftPendingEquipPopup->OnEquipConfirmed.Add(this,
                                                  &VelmoraGameplayCraft::HandlePendingCraftEquipConfirmed);
  }
}

void VelmoraGameplayCraft::UnbindPopups() {
  if (_craftChoicePopup) {
    _craftChoicePopup->OnChoiceResolved.Remove(this, &VelmoraGameplayCraft::HandleCraftChoiceResolved);
  }
  if (_craftPendingEquipPopup) {
    _craftPendingEquipPopup->OnEquipConfirmed.Remove(this,
                                                     &VelmoraGameplayCraft::HandlePendingCraftEquipConfirmed);
  }
  _craftChoicePopup = nullptr;
  _craftPendingEquipPopup = nullptr;
}

bool VelmoraGameplayCraft::HasJustSold() const {
  return !_tapGuard.IsMeant();
}

void VelmoraGameplayCraft::HandleCraftChoiceResolved(bool equippedCrafted, int soldGold) {
  _tapGuard.ButtonsHaveChanged();
  std::string text = equippedCrafted ? "Equipped crafted spell, sold previous spell"
                                     : "Kept previous spell, sold crafted spell";
  if (soldGold > 0) text += Format(" (+{0} Gold)", soldGold);
  ShowResultText(text);
  _screen->Refresh();
  Orvo::UI::PlaySFX("sell");
  if (_sellGoldBurstEffect) _sellGoldBurstEffect->PlayAsync(soldGold);
}

void VelmoraGameplayCraft::HandlePendingCraftEquipConfirmed(const VelmoraCraftResult& result) {
  if (!Game()) return;
  const VelmoraCraftResult craft =
      Game()->HasPendingManualEquipCraft() ? Game()->GetPendingManualEquipCraft() : result;
  if (!craft.Success || craft.RequiresChoice || !craft.CraftedItem) return;
  const bool isEquipped = Game()->ApplyCraftResult(craft);
  if (isEquipped) {
    Game()->EquipSlot(craft.SlotIndex);
    Game()->ClearPendingManualEquipCraft();
  }
  ShowResultText(isEquipped ? "Equipped crafted spell" : "Equip failed");
  _screen->Refresh();
}

// Feel -----------------------------------------------------------------------------------------------------

void VelmoraGameplayCraft::SetBookMagicIdle() {
  if (_bookMagic) _bookMagic->Player().Play("idle", true);
}

void VelmoraGameplayCraft::TryPlayCraftButtonHaptic() {
  if (!_enableCraftButtonHaptic || !Device::IsMobile() || Time::RealNow() < _nextCraftHapticAt) return;
  _nextCraftHapticAt = Time::RealNow() + std::max(0.0f, _craftButtonHapticCooldownSeconds);
  Device::Vibrate(static_cast<float>(std::max(1, _craftButtonHapticDurationMilliseconds)) / 1000,
                  _craftButtonHapticIntensityNormalized);
}

}  // namespace Quillora::UI
