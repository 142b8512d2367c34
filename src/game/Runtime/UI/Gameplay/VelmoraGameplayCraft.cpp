/*
 * Leads a craft from the tap to its outcome. The button or auto-craft starts one routine that
 * plays the forge, waits a moment and then equips the spell, sells it or leaves it to the player
 * through the questions component. The game holds the craft and its conflict, the routine only
 * shows them, so FinishAtOnce can stop the routine and settle the same craft without animation.
 * The player's answers come back through the events joined in OnWake. Begin has to set the game
 * before a craft can start, and End finishes a running one first.
 */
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
#include "game/Runtime/Systems/Advice.h"
#include "game/Runtime/UI/CommonControls.h"
#include "game/Runtime/UI/Gameplay/UISpellSlots.h"
#include "game/Runtime/UI/Popups.h"
#include "game/Runtime/UI/Spells/VelmoraCraftChoicePopup.h"
#include "game/Runtime/UI/Spells/VelmoraSpellInfoPopup.h"

namespace Quillora::UI {

using namespace engine;
using Orvo::Format;
using Orvo::UI::UIManager;
using PendingCraftType = VelmoraPrototypeGame::PendingCraftType;

DESCRIBE(VelmoraGameplayCraft) {
  FIELDS(_btnCraft, _txtCraftResult, _craftResultGroup, _bookMagic, _craftReveal, _sellGoldBurstEffect,
         _useManualEquipPopupForNonConflictCraft, _enableCraftButtonHaptic, _craftButtonHapticCooldownSeconds,
         _craftButtonHapticDurationMilliseconds, _craftButtonHapticIntensityNormalized);
}

namespace {
constexpr float CRAFT_RESULT_RESOLVE_DELAY_SECONDS = 0.1f;
// Longer than the 0.2 seconds for which a new text stays hidden, so the notice of the sale begins
// to show before it is replaced.
constexpr float AUTO_SELL_DELAY_SECONDS = 0.3f;
constexpr float ResultTextSeconds = 2;
constexpr float PassingTextSeconds = 0.2f;  // what is replaced sooner would only flicker
}  // namespace

void VelmoraGameplayCraft::OnWake() {
  _questions = GetComponent<CraftQuestions>();
  if (!_questions) return;
  _questions->OnChoiceResolved.Add(this, &VelmoraGameplayCraft::HandleCraftChoiceResolved);
  _questions->OnEquipConfirmed.Add(this, &VelmoraGameplayCraft::HandlePendingCraftEquipConfirmed);
}

// The book, the reveal and the fading group are not asked for, because each use of them checks
// whether they are there.
bool VelmoraGameplayCraft::HasReferences() const {
  return _btnCraft && _txtCraftResult && _questions && _questions->HasReferences() && _sellGoldBurstEffect;
}

bool VelmoraGameplayCraft::CanBePressed() const {
  return _btnCraft && _btnCraft->Owner()->IsActiveInHierarchy();
}

void VelmoraGameplayCraft::Begin(VelmoraPrototypeGame& game, const GameplaySlots& slots) {
  _game = &game;
  _slots = &slots;
  _nextCraftHapticAt = 0;
  if (_questions) _questions->Begin(game);
  SetBookMagicIdle();
  if (_btnCraft) _btnCraft->SetInteractable(true);
}

void VelmoraGameplayCraft::End() {
  // This may still hand a craft to the questions, so it has to come before they end.
  FinishAtOnce();
  if (_questions) _questions->End();
  _slots = nullptr;
  if (_sellGoldBurstEffect) _sellGoldBurstEffect->StopAndReset();
}

// What comes first ---------------------------------------------------------------------------------------

VelmoraGameplayCraft::Matter VelmoraGameplayCraft::Current() const {
  // The order matters: a running craft hides a sale, and a sale hides an open choice. Auto-craft
  // goes on only when none of the three is there.
  if (_sequence.IsRunning()) return Matter::Craft;
  if (IsSellGoldEffectPlaying()) return Matter::Sale;
  return _game && _game->HasPendingCraft() ? Matter::Choice : Matter::None;
}

bool VelmoraGameplayCraft::IsSellGoldEffectPlaying() const {
  return _sellGoldBurstEffect && _sellGoldBurstEffect->IsPlaying();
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
  // Each text starts hidden, waits 0.2 seconds, fades in over 0.25, stays for 2 and fades out over
  // 0.4, which makes 2.85 seconds. The fade of the text before it is ended first, or both would
  // set the same alpha.
  _craftResultGroup->SetAlpha(0);
  Sequence fade;
  fade.AppendInterval(PassingTextSeconds);
  fade.Append(FadeTo(_craftResultGroup, 1, 0.25f).SetEase(Ease::InQuad));
  fade.AppendInterval(ResultTextSeconds);
  fade.Append(FadeTo(_craftResultGroup, 0, 0.4f));
  _craftResultFade = fade.SetUnscaled();
}

std::string VelmoraGameplayCraft::BuildCraftResultText(const VelmoraItem& item) {
  return Format("Craft: {0} {1} Lv.{2}", VelmoraSpellCompareItemView::NameOf(item),
                VelmoraUtils::GetDisplayName(item.GetRarity()), item.Level);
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

void VelmoraGameplayCraft::OnBtnCraftClick() {
  // A sale that is still being shown doesn't block the button; a running craft or an undecided one
  // does.
  if (!Game() || Current() == Matter::Craft || HandleCraftBlockedByPendingCraft()) return;
  VelmoraCraftResult result;
  if (!Game()->CraftVelmora(result)) {
    // The failure may come from a craft that is pending by now. Only if there is none is the lack
    // of essence named as the reason.
    if (HandleCraftBlockedByPendingCraft()) return;
    ShowResultText("Craft failed (Need Essence)");
    if (UIManager::Instance())
      UIManager::ShowAlert(Advice::WhereEssenceIs(*Game()), Orvo::UI::AlertType::Normal);
    return;
  }
  TryPlayCraftButtonHaptic();
  StartCraftResultSequence(false, true);
}

void VelmoraGameplayCraft::StartCraftResultSequence(bool triggeredByAutoCraft, bool playForgeAnimation) {
  // The handle is kept because Current tells by it whether a craft is running, and FinishAtOnce
  // stops it.
  _sequence = StartRoutine(PlayCraftResultSequence(triggeredByAutoCraft, playForgeAnimation));
}

Routine VelmoraGameplayCraft::PlayCraftResultSequence(bool triggeredByAutoCraft, bool playForgeAnimation) {
  // Copied, because the texts below still need it after Apply has changed what the game holds.
  const VelmoraCraftResult result = Game()->GetShownCraft();
  // The reveal runs beside the forge animation and isn't waited for. Auto-craft goes without it.
  if (!triggeredByAutoCraft) ShowReveal(result);
  if (playForgeAnimation && _bookMagic && _bookMagic->Player().Play("forge", false)) {
    // The wait also ends if the book is gone, else the routine would never finish.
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
  // A craft that is to be equipped by hand is parked without being applied. Any other is applied
  // first, and only then is it known whether a conflict came out of it.
  if (equipsByHand) {
    ParkForManualEquip();
  } else if (!Apply()) {
    ShowResultText("Craft failed");
  } else if (Game()->HasPendingCraftConflict()) {
    co_await SettleConflict(triggeredByAutoCraft);
  } else {
    ShowResultText(BuildEquippedText(*result.CraftedItem));
    UISpellSlot* slot = FindSlot(result.SlotIndex);
    // After a craft by hand the slot jerks when the reveal lands on it, so here only auto-craft
    // does it.
    if (slot && triggeredByAutoCraft) slot->Punch();
  }
}

// Auto-craft sells by itself what the player doesn't want to see; else he has to choose.
Routine VelmoraGameplayCraft::SettleConflict(bool triggeredByAutoCraft) {
  const VelmoraPrototypeGame::Item crafted = Game()->GetPendingCraftConflict().CraftedItem;
  if (triggeredByAutoCraft && CanAutoSell()) {
    ShowResultText(
        Format("{0} (auto sell in {1:0.0}s)", BuildCraftResultText(*crafted), AUTO_SELL_DELAY_SECONDS));
    co_await RealSeconds(AUTO_SELL_DELAY_SECONDS);
  } else {
    ShowResultText(BuildChoicePrompt(*crafted));
  }

  int soldGold = 0;
  // Auto-craft and its filter are checked again in there, since they may have changed during the
  // wait. If the conflict stays open, the player is asked.
  if (!TryResolveAutoCraftConflict(soldGold)) {
    // A craft by hand has sounded already.
    if (triggeredByAutoCraft && _craftReveal) _craftReveal->PlaySoundOf(crafted->GetRarity());
    _questions->Ask();
  } else if (_sellGoldBurstEffect) {
    // Waiting for the effect keeps the sequence running, so no other craft starts before the gold
    // has been shown.
    co_await _sellGoldBurstEffect->PlayBlocking(soldGold);
  }
}

// While auto-craft runs, only the rarities of its filter are left to the player.
bool VelmoraGameplayCraft::CanAutoSell() const {
  return Game()->IsAutoCraftEnabled() && Game()->WouldAutoSell();
}

// Sells the crafted spell if auto-craft may do so. False means that nothing was sold, also when
// there is no conflict at all; both callers then turn to the questions.
bool VelmoraGameplayCraft::TryResolveAutoCraftConflict(int& soldGold) {
  soldGold = 0;
  if (!Game()->IsAutoCraftEnabled() || !Game()->HasPendingCraftConflict()) return false;
  if (!CanAutoSell()) {
    const VelmoraRarity rarity = Game()->GetPendingCraftConflict().CraftedItem->GetRarity();
    ShowResultText(
        Format("Auto paused ({0}) - waiting for your choice", VelmoraUtils::GetDisplayName(rarity)));
    return false;
  }
  // False keeps the spell in the slot and sells the crafted one.
  if (!Game()->ResolvePendingCraftSelection(false, soldGold)) return false;
  ShowResultText(soldGold > 0 ? Format("Auto sold crafted spell (+{0} Gold)", soldGold)
                              : "Auto sold crafted spell");
  return true;
}

// Puts the spell into its slot, or leaves the choice to the player if that is taken.
bool VelmoraGameplayCraft::Apply() {
  const VelmoraCraftResult result = Game()->GetShownCraft();
  if (!Game()->ApplyCraftResult(result)) return false;
  // With a conflict nothing is equipped yet, but the result is still true. Callers have to look
  // for the conflict themselves.
  if (!Game()->HasPendingCraftConflict()) Game()->EquipSlot(result.SlotIndex);
  return true;
}

// Only stores the craft and asks about it. It is applied in HandlePendingCraftEquipConfirmed, once
// the player has agreed.
void VelmoraGameplayCraft::ParkForManualEquip() {
  const VelmoraCraftResult result = Game()->GetShownCraft();
  Game()->SetPendingManualEquipCraft(result);
  _questions->AskNow();
  ShowResultText(BuildCraftResultText(*result.CraftedItem) +
                 (UIManager::Instance() ? " - tap Equip" : " pending Equip"));
}

void VelmoraGameplayCraft::FinishAtOnce() {
  // A conflict left to the player is still his: only one that was being settled is settled here.
  const VelmoraCraftResult craft = Game() ? Game()->GetShownCraft() : VelmoraCraftResult::Failed;
  // A shown craft counts even if no routine is running, so it isn't left unsettled.
  const bool wasPlaying = _sequence.IsRunning() || craft.Success;
  StopRoutine(_sequence);
  if (_craftReveal) _craftReveal->StopAndReset();
  SetBookMagicIdle();
  if (!wasPlaying) return;
  if (craft.Success && ShouldUseManualEquipPopupFlow(craft)) {
    Game()->SetPendingManualEquipCraft(craft);
  } else if (!craft.Success || Apply()) {
    int soldGold;
    if (!TryResolveAutoCraftConflict(soldGold) && _questions) _questions->Ask();
  }
}

// Null before Begin and after End, and for an index that has no slot.
UISpellSlot* VelmoraGameplayCraft::FindSlot(int index) const {
  return _slots ? _slots->Find(index) : nullptr;
}

void VelmoraGameplayCraft::ShowReveal(const VelmoraCraftResult& result) {
  Orvo::UI::PlaySFX("craft_start");
  if (!_craftReveal) return;
  UISpellSlot* slot = FindSlot(result.SlotIndex);
  // A spell that needs the player's answer flies to the place of the questions, with nothing to do
  // on arrival. Any other flies to its slot, which jerks and sounds when it lands.
  if (result.RequiresChoice || ShouldUseManualEquipPopupFlow(result) || !slot) {
    return _craftReveal->Play(*result.CraftedItem, _questions->Place(), {});
  }
  _craftReveal->Play(*result.CraftedItem, slot->Owner(), {slot, [slot] {
                                                            slot->Punch();
                                                            Orvo::UI::PlaySFX("equip");
                                                          }});
}

// Applies only to a craft without a conflict; an occupied slot leads to the choice instead.
bool VelmoraGameplayCraft::ShouldUseManualEquipPopupFlow(const VelmoraCraftResult& result) const {
  return _useManualEquipPopupForNonConflictCraft && !result.RequiresChoice && result.CraftedItem;
}

// Crafts that wait for the player --------------------------------------------------------------------------

void VelmoraGameplayCraft::Refresh() {
  // While a running sequence is about to sell the spell by itself, the questions are told so.
  const bool isBeingSold = _sequence.IsRunning() && Game() && CanAutoSell();
  if (_questions) _questions->Refresh(!isBeingSold);
  if (auto* look = _btnCraft ? _btnCraft->GetComponent<Orvo::UI::UIButtonLook>() : nullptr) {
    const bool canPay = Game() && Chances(*Game()).CanCraft();
    // This sets the kind of look only. Whether the button can be pressed is set in Begin, and a
    // tap without enough essence gets its answer in OnBtnCraftClick.
    look->SetKind(canPay ? Orvo::UI::UIButtonKind::Primary : Orvo::UI::UIButtonKind::Disabled);
  }
}

// True if a craft is still undecided; the player has then been told and asked again. The type is
// read only after the call has succeeded, as it has no value before.
bool VelmoraGameplayCraft::HandleCraftBlockedByPendingCraft() {
  VelmoraCraftResult craft;
  PendingCraftType type;
  if (!Game()->TryGetPendingCraft(craft, type) || !craft.CraftedItem) return false;
  ShowResultText(type == PendingCraftType::ManualEquip ? "Pending spell waiting for Equip"
                                                       : BuildChoicePrompt(*craft.CraftedItem));
  _questions->AskNow();
  return true;
}

void VelmoraGameplayCraft::HandleCraftChoiceResolved(bool equippedCrafted, int soldGold) {
  std::string text = equippedCrafted ? "Equipped crafted spell, sold previous spell"
                                     : "Kept previous spell, sold crafted spell";
  if (soldGold > 0) text += Format(" (+{0} Gold)", soldGold);
  ShowResultText(text);
  Orvo::UI::PlaySFX("sell");
  // OnSaleShown is raised on both ways, at once without an effect and otherwise after it.
  // Auto-craft listens to it to go on.
  if (!_sellGoldBurstEffect) return OnSaleShown();
  _sellGoldBurstEffect->PlayAsync(soldGold, {this, [this] { OnSaleShown(); }});
}

void VelmoraGameplayCraft::HandlePendingCraftEquipConfirmed(const VelmoraCraftResult& result) {
  if (!Game()) return;
  // The craft parked in the game goes before the one that the event brings.
  const VelmoraCraftResult craft =
      Game()->HasPendingManualEquipCraft() ? Game()->GetPendingManualEquipCraft() : result;
  if (!craft.Success || craft.RequiresChoice || !craft.CraftedItem) return;
  const bool isEquipped = Game()->ApplyCraftResult(craft);
  if (isEquipped) {
    Game()->EquipSlot(craft.SlotIndex);
    // Cleared only after success. If the craft couldn't be applied, it stays pending.
    Game()->ClearPendingManualEquipCraft();
  }
  ShowResultText(isEquipped ? "Equipped crafted spell" : "Equip failed");
}

// Feel -----------------------------------------------------------------------------------------------------

void VelmoraGameplayCraft::SetBookMagicIdle() {
  if (_bookMagic) _bookMagic->Player().Play("idle", true);
}

void VelmoraGameplayCraft::TryPlayCraftButtonHaptic() {
  // Taps within the cooldown still craft, they just don't vibrate again.
  if (!_enableCraftButtonHaptic || !Device::IsMobile() || Time::RealNow() < _nextCraftHapticAt) return;
  _nextCraftHapticAt = Time::RealNow() + std::max(0.0f, _craftButtonHapticCooldownSeconds);
  // Milliseconds become seconds: 20 give 0.02. Zero or less is raised to 1, so 0.001 is the
  // shortest.
  Device::Vibrate(static_cast<float>(std::max(1, _craftButtonHapticDurationMilliseconds)) / 1000,
                  _craftButtonHapticIntensityNormalized);
}

}  // namespace Quillora::UI
