/*
 * Owns the state of the running game and ties its systems to the battle, the saved data and the
 * screens. InitializeRuntime builds the state, loads it and subscribes the handlers, and the rest
 * depends on it, hence the checks of _initialized or _state. After that, OnUpdate passes on the
 * time, and the handlers turn changes into saves, new loadouts, fresh power and OnStateChanged.
 * Some saves are done at once and others are queued until the Flush in OnUpdate. _power is the
 * current value, and _toldPower is the one that the player was last told.
 */
#include "game/Runtime/Systems/VelmoraPrototypeGame.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/app/Application.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/time/Time.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "game/Runtime/Battle/VelmoraBattleManager.h"
#include "game/Runtime/Battle/VelmoraTDResourceManager.h"
#include "game/Runtime/Config/ItemTables.h"
#include "game/Runtime/Config/SpellTables.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"
#include "game/Runtime/Data/VelmoraDefine.h"
#include "game/Runtime/PlayerData/VelmoraPlayerDataManager.h"
#include "game/Runtime/Systems/VelmoraPowerSystem.h"

namespace Quillora {

using Item = VelmoraPrototypeGame::Item;
using PendingCraftType = VelmoraPrototypeGame::PendingCraftType;

DESCRIBE(VelmoraPrototypeGame) {
  PARTS(_cpi);
  FIELDS(_battleManager, _characterDefaultsConfig, _powerAlertIcon);
  type.UpdateOrder(-20);  // it steps the battle, before the combat core moves anybody
}

static engine::Ref<VelmoraPrototypeGame> thePrototypeGame;

VelmoraPrototypeGame* VelmoraPrototypeGame::Instance() {
  return thePrototypeGame;
}

// Life -----------------------------------------------------------------------------------------------------

void VelmoraPrototypeGame::OnWake() {
  engine::Application::SetVerticalSync(false);
  engine::Application::SetTargetFrameRate(60);
  // The first instance stays; a later one doesn't replace it while it is there.
  if (!thePrototypeGame) thePrototypeGame = this;
}

void VelmoraPrototypeGame::InitializeRuntime() {
  if (_initialized) return;
  VelmoraConfigManager::Init();
  VelmoraCharacterDefaultsRuntime::SetActiveConfig(_characterDefaultsConfig ? &*_characterDefaultsConfig
                                                                            : nullptr);
  const auto& currencies = VelmoraConfigManager::Currency;
  // Leaves _initialized false, so a later call tries again.
  if (!currencies) return engine::Log::Error("Missing config table: currency", this);

  _state = std::make_unique<VelmoraGameState>();
  // Start values go in first, so that what is loaded next can replace them.
  for (const ConfigCurrencyRecord& row : currencies->Records())
    _state->Wallet.Set(row.Currency, row.StartValue);
  // Must come before the battle manager is initialized, since loading also sets the chapter and
  // stage where it starts.
  if (!IsCPI()) LoadStateFromPlayerData();
  _cpi.Apply(_state->Inventory, _battleManager);
  if (_battleManager) {
    _battleManager->SetKingdomSafe(_state->IsCampaignWon);
    _battleManager->Initialize(&_state->Wallet, &_state->Inventory);
    ApplyPlayerLoadout(true);
  }
  // Subscribed only after loading, so that filling the state doesn't set off saves and messages
  // through these handlers.
  SubscribeToState();
  // Without an alert: the power that he starts with is no news.
  RefreshPower(false);
  // Set before the last steps, because PersistPlayerData does nothing until then.
  _initialized = true;
  int soldGold;  // what auto-craft was about to sell when the game ended doesn't wait for the player
  if (_state->PendingCrafts.IsConflictAutos() && WouldAutoSell())
    ResolvePendingCraftSelection(false, soldGold);
  // Comes after the auto-sell, so its outcome is saved too.
  PersistPlayerData();
  OnStateChanged();
}

void VelmoraPrototypeGame::SubscribeToState() {
  _state->Wallet.OnChanged.Add(this, &VelmoraPrototypeGame::HandleCurrencyChanged);
  _state->Inventory.OnChanged.Add(this, &VelmoraPrototypeGame::HandleInventoryChanged);
  _state->Probability.OnChanged.Add(this, &VelmoraPrototypeGame::HandleProbabilityChanged);
  _state->IdleReward.OnChanged.Add(this, &VelmoraPrototypeGame::HandleIdleRewardChanged);
  if (_battleManager) {
    _battleManager->OnProgressChanged.Add(this, &VelmoraPrototypeGame::HandleBattleProgressChanged);
    _battleManager->OnStageTransitionPreparing.Add(this,
                                                   &VelmoraPrototypeGame::HandleStageTransitionPreparing);
    _battleManager->OnCampaignWon.Add(this, &VelmoraPrototypeGame::HandleCampaignWon);
  }

  VelmoraPlayerDataManager* saved = _saves.PlayerData();
  // Without player data the game still runs, but there are no pets or saved currencies to listen
  // to.
  if (!saved) return;
  saved->Pet()->DataChanged.Add(this, &VelmoraPrototypeGame::HandlePetDataChanged);
  saved->Pet()->EquippedPetsChanged.Add(this, &VelmoraPrototypeGame::HandlePetDataChanged);
  for (VelmoraCurrency* currency : {saved->Essence(), saved->Gold(), saved->Gem()}) {
    // The wallet of the running game and the saved currencies are two sets of numbers, and changes
    // of the wallet are only queued. It is therefore written out before something is taken from
    // the saved ones, and follows them afterwards. Without the first step, queued gains would be
    // missing from the balance that is paid from.
    currency->OnBeforeSubtract.Add(this, &VelmoraPrototypeGame::SaveCurrencies);
    currency->OnChangeValue.Add(this, &VelmoraPrototypeGame::FollowSavedCurrencies);
  }
}

void VelmoraPrototypeGame::OnUpdate() {
  if (!_initialized) return;
  float dt = engine::Time::Delta();
  _state->Probability.Tick(dt);
  _state->IdleReward.Tick(dt);
  if (_battleManager) _battleManager->Tick(dt);
  // After the ticks, so that what they have queued is written in the same frame.
  _saves.Flush(*_state);
  TellPower();
}

// All that grows with time goes on while the player is away, also if the system ends the process meanwhile.
void VelmoraPrototypeGame::OnPause(bool paused) {
  if (paused) {
    // Noted even before the game is initialized, as the return measures the time away from it.
    _pausedAt = engine::Time::UtcSeconds();
    return PersistPlayerData();
  }
  if (!_initialized) return;
  // Clock time, because no frames ran meanwhile. If the clock was set back, the difference is
  // negative and the probability upgrade ignores it.
  auto away = static_cast<float>(engine::Time::UtcSeconds() - _pausedAt);
  _state->Probability.Tick(away);
  _state->IdleReward.Tick(away);
  if (_saves.PlayerData()) _saves.PlayerData()->Pet()->Model().FollowClock();
  PersistPlayerData();  // a finished book has saved itself as of now, before the chest was filled
}

// Saved data -----------------------------------------------------------------------------------------------

void VelmoraPrototypeGame::LoadStateFromPlayerData() {
  BattleProgress start;
  // The start place is used only if loading succeeded; otherwise the battle manager keeps its own.
  if (_saves.Load(*_state, start) && _battleManager)
    _battleManager->SetStartChapterStage(start.Chapter, start.Stage);
}

void VelmoraPrototypeGame::PersistPlayerData() {
  if (_initialized) _saves.SaveAll(*_state);
}

void VelmoraPrototypeGame::SaveCurrencies() {
  _saves.SaveCurrencies(*_state);
}

void VelmoraPrototypeGame::FollowSavedCurrencies() {
  _saves.FollowSavedCurrencies(*_state);
}

void VelmoraPrototypeGame::HandleCurrencyChanged() {
  // Currencies may change often, so they are only queued here and written by the Flush in
  // OnUpdate.
  _saves.QueueCurrencies();
  OnStateChanged();
}

void VelmoraPrototypeGame::HandleInventoryChanged() {
  // Saved even during a choice between two spells, since trying one on changes the slot. Loadout
  // and power wait until it is resolved.
  _saves.SaveSpells(*_state);
  if (HasPendingCraftConflict()) return;  // whoever resolves it does the rest
  ApplyPlayerLoadout(false);
  RefreshPower(true);
  OnStateChanged();
}

void VelmoraPrototypeGame::HandleProbabilityChanged() {
  // This runs with each tick of an upgrade too, but the claimed mask lets a level's reward through
  // only once. The mask is saved at once, so that a restart doesn't grant it again.
  if (_state->Probability.TryGrantLevelReward(_state->ProbabilityLevelRewardClaimedMask, _state->Inventory)) {
    _saves.SaveProfile(*_state);
  }
  _saves.QueueProbability(*_state);
  OnStateChanged();
}

void VelmoraPrototypeGame::HandleBattleProgressChanged(BattleProgress progress) {
  _saves.SaveProgress(*_state, progress);
  // A defeat that throws him back doesn't take it away again.
  if (IsFeatureReached(GameplayFeatureType::AutoCraft)) MarkAutoCraftFeatureUnlocked();
  OnStateChanged();
}

// What he has won is his, however long the next stage waits for a window to close.
void VelmoraPrototypeGame::HandleStageTransitionPreparing(int chapter, int stage, bool isDeathReturn) {
  if (!isDeathReturn) _saves.SaveProgress(*_state, {chapter, stage});
}

void VelmoraPrototypeGame::HandleCampaignWon() {
  // Set with each win, while the flag, the save and the message below belong to the first one.
  _battleManager->SetKingdomSafe(true);
  if (std::exchange(_state->IsCampaignWon, true)) return;
  _saves.SaveProfile(*_state);
  OnStateChanged();
}

void VelmoraPrototypeGame::ClaimVictory() {
  if (!HasNewVictory()) return;
  // Set before the gems are added, so that whoever listens to the wallet finds the victory already
  // told.
  _state->IsVictoryTold = true;
  _state->Wallet.Add(CurrencyType::Gem, VelmoraDefine::VictoryGems);
  _saves.SaveProfile(*_state);
  // Saved right away instead of queued, so that the flag and the gems don't get separated if the
  // game ends now.
  SaveCurrencies();
}

void VelmoraPrototypeGame::HandlePetDataChanged() {
  RefreshPower(true);
  OnStateChanged();
}

// Auto-craft and features ----------------------------------------------------------------------------------

int VelmoraPrototypeGame::AutoCraftRarityFilterMask() const {
  return _state ? _state->AutoCraftRarityFilterMask : VelmoraPlayerProfile::AUTO_CRAFT_FILTER_MAX_MASK;
}

void VelmoraPrototypeGame::SetAutoCraftEnabled(bool enabled) {
  if (enabled && _state && !_state->AutoCraftFeatureUnlocked) {
    // Switching it on counts as unlocking it for good, whatever stage he is at.
    _state->AutoCraftFeatureUnlocked = true;
    _saves.SaveProfile(*_state);
  }
  // The old value comes back from the exchange, so setting the same value again tells nobody.
  if (std::exchange(_isAutoCraftEnabled, enabled) != enabled) OnStateChanged();
}

void VelmoraPrototypeGame::MarkAutoCraftFeatureUnlocked() {
  // Marks and tests in one step: from the second call on, nothing is saved or told.
  // HandleBattleProgressChanged relies on this, as it calls here again and again.
  if (!_state || std::exchange(_state->AutoCraftFeatureUnlocked, true)) return;
  _saves.SaveProfile(*_state);
  OnStateChanged();
}

void VelmoraPrototypeGame::SetAutoCraftRarityFilterMask(int mask) {
  // Brought into range before the comparison, so a mask that is too large counts as no change if
  // the largest is already set.
  mask = std::clamp(mask, 0, VelmoraPlayerProfile::AUTO_CRAFT_FILTER_MAX_MASK);
  if (!_state || std::exchange(_state->AutoCraftRarityFilterMask, mask) == mask) return;
  _saves.SaveProfile(*_state);
  OnStateChanged();
}

bool VelmoraPrototypeGame::HasAutoCraftRarityFilter(VelmoraRarity rarity) const {
  bool isRarity = rarity >= VelmoraRarity::Common && rarity <= VelmoraRarity::Divine;
  // Rarity 1 is bit 0, so a mask of 5 lets rarities 1 and 3 through. The range check comes first,
  // because a rarity of 0 would shift by -1.
  return isRarity && (AutoCraftRarityFilterMask() >> (static_cast<int>(rarity) - 1) & 1);
}

void VelmoraPrototypeGame::FillAutoCraftRarityFilters(std::vector<VelmoraRarity>& output) const {
  output.clear();
  for (int number = 1; number <= static_cast<int>(VelmoraRarity::Divine); ++number) {
    auto rarity = static_cast<VelmoraRarity>(number);
    if (HasAutoCraftRarityFilter(rarity)) output.push_back(rarity);
  }
}

bool VelmoraPrototypeGame::IsFeatureReached(GameplayFeatureType feature) const {
  // Without a battle, progress counts as the very beginning.
  const BattleProgress now = _battleManager ? _battleManager->GetProgress() : BattleProgress{1, 1, 1};
  return VelmoraDefine::GameplayFeatureUnlock.at(feature).IsReachedAt(now.Chapter, now.Stage);
}

bool VelmoraPrototypeGame::CanAutoCraft() const {
  // The remembered unlock comes first, since a defeat can throw him back below the stage that the
  // feature needs.
  return IsAutoCraftFeatureUnlocked() || IsFeatureReached(GameplayFeatureType::AutoCraft);
}

bool VelmoraPrototypeGame::IsGameplayFeatureUnlockNotified(GameplayFeatureType feature) const {
  return _state && (_state->GameplayFeatureUnlockNotifiedMask &
                    VelmoraPlayerProfile::ResolveGameplayFeatureBit(feature));
}

void VelmoraPrototypeGame::MarkGameplayFeatureUnlockNotified(GameplayFeatureType feature) {
  int bit = VelmoraPlayerProfile::ResolveGameplayFeatureBit(feature);
  // A bit of 0 means that nothing can be remembered for the feature, so there is nothing to save.
  if (!_state || bit == 0 || IsGameplayFeatureUnlockNotified(feature)) return;
  _state->GameplayFeatureUnlockNotifiedMask |= bit;
  _saves.SaveProfile(*_state);
}

bool VelmoraPrototypeGame::TellIfRefused(bool succeeded) {
  // A success has already reached the screens through the system's own change event and its
  // handler. A refusal changes nothing, so without this they wouldn't refresh.
  if (!succeeded) OnStateChanged();
  return succeeded;
}

bool VelmoraPrototypeGame::StartProbabilityUpgrade() {
  // The check comes first because there may be no state yet; then the answer is false and nobody
  // is told.
  return _initialized && TellIfRefused(_state->Probability.TryStartUpgrade(_state->Wallet));
}

bool VelmoraPrototypeGame::SpeedUpProbabilityUpgrade() {
  return _initialized && TellIfRefused(_state->Probability.TrySpeedUpWithGem(_state->Wallet));
}

bool VelmoraPrototypeGame::ApplyProbabilityUpgrade() {
  return _initialized && TellIfRefused(_state->Probability.TryApplyUpgrade());
}

bool VelmoraPrototypeGame::ClaimIdleReward() {
  if (!_initialized || !TellIfRefused(_state->IdleReward.Claim(_state->Wallet))) return false;
  // Claiming also changes data outside the wallet, so the profile is saved as well.
  _saves.SaveProfile(*_state);
  return true;
}

// Power ----------------------------------------------------------------------------------------------------

std::vector<std::shared_ptr<PetData>> VelmoraPrototypeGame::Team() const {
  std::vector<std::shared_ptr<PetData>> pets;
  if (_saves.PlayerData()) _saves.PlayerData()->Pet()->GetEquippedPets(pets);
  return pets;
}

VelmoraItems VelmoraPrototypeGame::SpellsWith(int slot, const std::shared_ptr<VelmoraItem>& spell) const {
  VelmoraItems spells = _state->Inventory.GetAllSlots();
  // Works on a copy of the slots, so asking "what if" changes nothing. An empty spell shows the
  // loadout without that slot, and a slot out of range leaves the loadout as it is.
  if (slot >= 0 && slot < static_cast<int>(spells.size())) spells[static_cast<size_t>(slot)] = spell;
  return spells;
}

int VelmoraPrototypeGame::PowerWith(int slot, const std::shared_ptr<VelmoraItem>& spell) const {
  return StrengthWith(slot, spell).Power();
}

VelmoraStrength VelmoraPrototypeGame::StrengthWith(int slot,
                                                   const std::shared_ptr<VelmoraItem>& spell) const {
  // Without a state both sides are 1, which can still be divided by in comparisons.
  return _state ? VelmoraPowerSystem::Measure(SpellsWith(slot, spell), Team()) : VelmoraStrength();
}

int VelmoraPrototypeGame::PowerWith(const std::vector<std::shared_ptr<PetData>>& team) const {
  return StrengthWith(team).Power();
}

VelmoraStrength VelmoraPrototypeGame::StrengthWith(const std::vector<std::shared_ptr<PetData>>& team) const {
  // The counterpart for pets: the spells stay as equipped, and the given team takes the place of
  // the current one.
  return _state ? VelmoraPowerSystem::Measure(_state->Inventory.GetAllSlots(), team) : VelmoraStrength();
}

void VelmoraPrototypeGame::RefreshPower(bool showAlert) {
  _power = VelmoraPowerSystem::CalculatePower(_state->Inventory.GetAllSlots(), Team());
  // Moving _toldPower along swallows the change, so TellPower has nothing to announce.
  if (!showAlert) _toldPower = _power;
}

// Once a frame, since one tap may change several pets. What changes while there is something else to tell is
// told in one sum.
void VelmoraPrototypeGame::TellPower() {
  // While the screen is busy, _toldPower stays behind and _power goes on. From 500 to 520 and then
  // 510, he is told +10 once; back at 500, nothing.
  if (_power == _toldPower || !Orvo::UI::UIManager::IsQuiet()) return;
  const int change = _power - std::exchange(_toldPower, _power);
  VelmoraTDResourceManager* pictures = VelmoraTDResourceManager::Instance();
  // Fetched at the first alert and then kept; tried again next time if it couldn't be had.
  if (!_powerAlertIcon && pictures) _powerAlertIcon = pictures->GetCommonIcon("icon_power");
  // The format writes the sign in both cases, as in +10 or -10.
  Orvo::UI::UIManager::Tell({.Text = fmt::format("Power {:+}", change),
                             .Icon = _powerAlertIcon,
                             .Type = change < 0 ? Orvo::UI::AlertType::Error : Orvo::UI::AlertType::Normal});
}

// For developers -------------------------------------------------------------------------------------------

bool VelmoraPrototypeGame::TryCheatMoveToChapterStage(int chapter, int stage, std::string& failReason) {
  // The cheat may come before the game has started. If it has, this returns at once.
  InitializeRuntime();
  // Initialization can still fail when the currency table is missing, and then there is no state
  // to work with.
  if (!_initialized) return engine::Refuse(failReason, "Game runtime is not initialized.");
  if (!_battleManager) return engine::Refuse(failReason, "Battle manager is missing.");
  if (!_battleManager->TryCheatMoveToChapterStage(chapter, stage, failReason)) return false;
  // Called directly, so that the new place is saved and auto-craft unlocked without relying on the
  // battle manager to report the jump.
  HandleBattleProgressChanged(_battleManager->GetProgress());
  return true;
}

}  // namespace Quillora
