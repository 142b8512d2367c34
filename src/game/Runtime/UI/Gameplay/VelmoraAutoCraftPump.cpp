#include "game/Runtime/UI/Gameplay/VelmoraAutoCraftPump.h"

#include "engine/time/Time.h"
#include "frameworks/core/Utils/Format.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "game/Runtime/Data/VelmoraDefine.h"
#include "game/Runtime/Systems/CurrencyWallet.h"
#include "game/Runtime/UI/Gameplay/VelmoraGameplayCraft.h"
#include "game/Runtime/UI/Gameplay/VelmoraGameplayPopup.h"

namespace Quillora::UI {

using namespace engine;
using Orvo::Format;
using Orvo::UI::UIManager;

DESCRIBE(VelmoraAutoCraftPump) {}

namespace {

constexpr double SecondsBetweenResults = 0.05;

bool IsConflict(const VelmoraCraftResult& result) {
  return result.Success && result.RequiresChoice && result.CraftedItem;
}

}  // namespace

void VelmoraAutoCraftPump::OnWake() {
  _screen = GetComponent<VelmoraGameplayPopup>();
  _craft = GetComponent<VelmoraGameplayCraft>();
}

VelmoraPrototypeGame* VelmoraAutoCraftPump::Game() const {
  return _screen ? _screen->Game() : nullptr;
}

void VelmoraAutoCraftPump::OnBtnAutoCraftClick() {
  if (!Game() || _craft->HasJustSold()) return;
  if (!GameplayStatus::CanOpenAutoCraftSetting(Game())) {
    const UnlockPoint& gate = VelmoraDefine::GameplayFeatureUnlock.at(GameplayFeatureType::AutoCraft);
    return UIManager::ShowAlert(Format("Unlock at Battle {0}-{1}.", gate.Chapter, gate.Stage),
                                Orvo::UI::AlertType::Normal);
  }
  Game()->MarkAutoCraftFeatureUnlocked();
  if (Game()->IsAutoCraftEnabled()) return StopAutoCraft("Auto craft stopped");
  UIManager::ShowPopup(PopupNameExtensions::ToConfigName(PopupName::VelmoraAutoCraftSetting));
}

void VelmoraAutoCraftPump::StopAutoCraft(const std::string& resultText) {
  _autoCraftPendingResults.clear();
  _isNextTheFirstOfItsBatch = false;
  _nextAutoCraftAt = 0;
  if (!Game() || !Game()->IsAutoCraftEnabled()) return;
  Game()->SetAutoCraftEnabled(false);
  if (!resultText.empty()) _craft->ShowResultText(resultText);
}

// It can't begin before the player has decided about a spell of his own.
void VelmoraAutoCraftPump::AskAboutWaitingSpell() {
  const bool isOn = Game() && Game()->IsAutoCraftEnabled();
  if (!isOn) _hasBegun = false;
  if (!isOn || _hasBegun || !_craft || UIManager::GetVisiblePopupCount() > 1) return;
  _hasBegun = true;
  _craft->HandleCraftBlockedByPendingCraft();
}

void VelmoraAutoCraftPump::TryProgressAutoCraft() {
  AskAboutWaitingSpell();
  VelmoraPrototypeGame* game = Game();
  if (!game || !game->IsAutoCraftEnabled() || !_craft ||
      _screen->VisibilityState() != Orvo::UI::VisibilityState::Shown || _craft->IsBusy() ||
      game->HasPendingCraft() || Time::RealNow() < _nextAutoCraftAt) {
    return;
  }
  if (_autoCraftPendingResults.empty() && !TryMakeBatch()) {
    return StopAutoCraft("Auto craft stopped (Need Essence)");
  }
  VelmoraCraftResult result = std::move(_autoCraftPendingResults.front());
  _autoCraftPendingResults.pop_front();
  _craft->PlayAutoCraftResult(std::move(result), std::exchange(_isNextTheFirstOfItsBatch, false));
}

bool VelmoraAutoCraftPump::TryMakeBatch() {
  std::vector<VelmoraCraftResult> batch;
  Game()->CraftVelmoraBatch(Game()->GetAutoCraftBatchSize(), batch);
  _autoCraftPendingResults.assign(batch.begin(), batch.end());
  return _isNextTheFirstOfItsBatch = !batch.empty();
}

// The game may never come back. Then nobody would have got what these were paid for.
void VelmoraAutoCraftPump::TakeBackUnplayed() {
  if (_autoCraftPendingResults.empty() || !Game()) return;
  Game()->Wallet()->Add(CurrencyType::Essence, std::ssize(_autoCraftPendingResults));
  Game()->SaveCurrencies();
  _autoCraftPendingResults.clear();
}

void VelmoraAutoCraftPump::OnPause(bool paused) {
  if (paused) TakeBackUnplayed();
}

void VelmoraAutoCraftPump::HandleResultPlayed() {
  _nextAutoCraftAt = Time::RealNow() + SecondsBetweenResults;
}

bool VelmoraAutoCraftPump::ShouldDelayAutoSellPendingConflict(const VelmoraCraftResult& conflict) const {
  return Game() && Game()->IsAutoCraftEnabled() && IsConflict(conflict) &&
         !Game()->HasAutoCraftRarityFilter(conflict.CraftedItem->GetRarity());
}

bool VelmoraAutoCraftPump::TryResolveAutoCraftConflict(const VelmoraCraftResult& conflict, int& soldGold) {
  soldGold = 0;
  if (!Game() || !Game()->IsAutoCraftEnabled() || !IsConflict(conflict)) return false;
  const VelmoraRarity rarity = conflict.CraftedItem->GetRarity();
  if (Game()->HasAutoCraftRarityFilter(rarity)) {
    _craft->ShowResultText(Format("Auto paused ({0}) - waiting for your choice", rarity));
    return false;
  }
  if (conflict.ExistingItem) Game()->SetPendingCraftEquipped(conflict.ExistingItem);
  if (!Game()->ResolvePendingCraftSell(soldGold)) return false;
  _craft->ShowResultText(soldGold > 0 ? Format("Auto sold crafted spell (+{0} Gold)", soldGold)
                                      : "Auto sold crafted spell");
  return true;
}

}  // namespace Quillora::UI
