/*
 * Moves the running game's balances, profile and spells between VelmoraGameState and the player's
 * saved sections. Load has to succeed first: it sets the data manager that the saving functions
 * test for, and fills the record of last seen balances. From then on spells, progress and changed
 * upgrade states are written immediately, while balances and the upgrade clock only get a deadline
 * that Flush checks. SaveProfile and SaveCurrencies clear their own deadline, so an immediate save
 * also settles what was queued. Balances are compared with the last seen ones, both to skip
 * needless writes and to notice changes made elsewhere.
 */
#include "game/Runtime/Systems/VelmoraGameSaves.h"

#include <algorithm>
#include <cmath>
#include <tuple>

#include "engine/time/Time.h"
#include "game/Runtime/Config/BattleTables.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"
#include "game/Runtime/Data/VelmoraDefine.h"
#include "game/Runtime/PlayerData/VelmoraPlayerDataManager.h"

namespace Quillora {

namespace {

// How older versions counted the idle time.
constexpr float LEGACY_IDLE_INTERVAL_SECONDS = 5;

// Loading, saving and following all walk this list, so a currency that isn't in it stays out of
// the saved data here.
constexpr CurrencyType Currencies[] = {CurrencyType::Essence, CurrencyType::Gold, CurrencyType::Gem};

// Whole seconds, rounded down. The stamp written by SaveProfile and the time LoadProfile compares
// it with both come from here.
int64_t GetUtcUnixSeconds() {
  return engine::ToInt64(std::floor(engine::Time::UtcSeconds()));
}

// Idle time from either form of the save. The older form counts ticks of 5 seconds and a
// remainder: 7 ticks and 3 seconds give 38. An elapsed time of 0 also leads there, which does no
// harm, as SaveProfile derives the old fields from the same number and they are then 0 too.
float CollectedSeconds(const VelmoraProfileModel& profile) {
  if (profile.IdleCollectionElapsedSeconds > 0) return profile.IdleCollectionElapsedSeconds;
  float legacy =
      static_cast<float>(profile.IdlePendingTicks) * LEGACY_IDLE_INTERVAL_SECONDS + profile.IdleTimerSeconds;
  return std::clamp(legacy, 0.0f, VelmoraDefine::IdleMaxCollectionSeconds);
}

// What the state and the profile both have, by the same names.
auto FlagsOf(auto& holder) {
  // A tuple of references, so assigning one FlagsOf to another copies each field in place. A flag
  // added here is both loaded and saved; the order is the same for both sides because it is
  // written only once.
  return std::tie(holder.AutoCraftFeatureUnlocked, holder.AutoCraftRarityFilterMask,
                  holder.GameplayFeatureUnlockNotifiedMask, holder.ProbabilityLevelRewardClaimedMask,
                  holder.IsCampaignWon, holder.IsVictoryTold);
}

}  // namespace

// Reading --------------------------------------------------------------------------------------------------

bool VelmoraGameSaves::Load(VelmoraGameState& state, BattleProgress& start) {
  VelmoraPlayerDataManager* manager = VelmoraPlayerDataManager::InstanceOrNew();
  if (!manager) return false;
  manager->SetupSync();
  // Set before the two loaders below, which read through it.
  _playerDataManager = manager;
  LoadBalances(state);
  LoadProfile(state);

  const VelmoraProfileModel& profile = manager->Profile()->Model();
  start = {profile.LastChapter, profile.LastStage, 1};
  // The table may move the saved place to another stage; without the table it is taken as saved.
  // The wave is 1 either way, so a battle is never resumed in the middle of a stage.
  if (const auto& stages = VelmoraConfigManager::BattleStageWave) {
    const WaveKey place = stages->FindStage(start.Chapter, start.Stage);
    start = {place.Chapter, place.Stage, 1};
  }

  const VelmoraSpellModel& spells = manager->Spell()->Model();
  // Without notice to listeners, since the pending crafts aren't back yet. They are restored
  // second because they are given the inventory, which must be filled by then.
  state.Inventory.LoadState(spells, false);
  state.PendingCrafts.Restore(spells, state.Inventory);
  return true;
}

void VelmoraGameSaves::LoadBalances(VelmoraGameState& state) {
  for (CurrencyType type : Currencies) {
    VelmoraCurrency& saved = *_playerDataManager->GetCurrency(type);
    // What the wallet holds before loading is the starting amount. It is used for a balance that
    // was never saved and for the two cases of a new section below.
    int64_t start = state.Wallet.Get(type);
    if (!saved.Exists()) {
      saved.Set(start);
    } else if (type == CurrencyType::Gem && _playerDataManager->Profile()->IsNew()) {
      saved.Add(start, "NewGame");  // Tarnholm pays with the same gems, so there may be some already
    } else if (type == CurrencyType::Essence && _playerDataManager->Spell()->IsNew()) {
      saved.Set(std::max(saved.Value(), start));  // who has lost his spells can craft as at first
    }
    // Later saves and FollowSavedCurrencies measure changes from this value, so it must be the one
    // after the corrections above.
    _savedBalances[type] = saved.Value();
    state.Wallet.Set(type, saved.Value());
  }
}

void VelmoraGameSaves::LoadProfile(VelmoraGameState& state) const {
  const VelmoraProfileModel& profile = _playerDataManager->Profile()->Model();
  int64_t lastSave = profile.IdleLastUpdateUnixSeconds;
  // A first start, with no stamp, and a clock that was set back both count as no time away.
  int64_t offline = lastSave > 0 ? std::max<int64_t>(GetUtcUnixSeconds() - lastSave, 0) : 0;

  // The upgrade goes on while the game is closed: with 100 seconds left, 30 away leave 70, and 130
  // away leave 0. In the latter case it is loaded as completed and no longer as upgrading.
  double remain = std::max(profile.ProbabilityUpgradeRemainSeconds - static_cast<double>(offline), 0.0);
  bool hasFinished = profile.ProbabilityIsUpgrading && remain == 0;
  state.Probability.LoadState(profile.ProbabilityLevel, profile.ProbabilityIsUpgrading && !hasFinished,
                              static_cast<float>(remain), profile.ProbabilityUpgradeCompleted || hasFinished,
                              false);
  // Here the time away is handed over as it is, not subtracted first as for the upgrade.
  state.IdleReward.LoadState(CollectedSeconds(profile), profile.IdleClaimCooldownRemainSeconds, offline);

  FlagsOf(state) = FlagsOf(profile);
}

// Writing --------------------------------------------------------------------------------------------------

void VelmoraGameSaves::SaveSpells(const VelmoraGameState& state) {
  if (!_playerDataManager) return;
  VelmoraPlayerSpell& section = *_playerDataManager->Spell();
  state.Inventory.SaveState(section.Model());
  // The same order as in Load: inventory first, then the pending crafts into the same model.
  state.PendingCrafts.Save(section.Model(), state.Inventory);
  section.Save();
  // Not left to the queue, because the saved Essence includes the unseen pending crafts, and those
  // have just been written.
  SaveCurrencies(state);
}

void VelmoraGameSaves::SaveAll(const VelmoraGameState& state) {
  SaveProfile(state);
  SaveSpells(state);
}

void VelmoraGameSaves::SaveProgress(const VelmoraGameState& state, BattleProgress progress) {
  if (!_playerDataManager) return;
  VelmoraProfileModel& profile = _playerDataManager->Profile()->Model();
  profile.LastChapter = std::max(progress.Chapter, 1);
  profile.LastStage = std::max(progress.Stage, 1);
  // Compared by chapter first, then by stage: 2-1 is further than 1-10. Replaying an earlier stage
  // moves the last place back but not the highest.
  auto last = std::tuple(profile.LastChapter, profile.LastStage);
  if (last > std::tuple(profile.HighestChapter, profile.HighestStage)) {
    std::tie(profile.HighestChapter, profile.HighestStage) = last;
  }
  SaveProfile(state);
}

void VelmoraGameSaves::SaveProfile(const VelmoraGameState& state) {
  if (!_playerDataManager) return;
  VelmoraProfileModel& profile = _playerDataManager->Profile()->Model();
  const VelmoraProbabilitySystem& probability = state.Probability;
  profile.ProbabilityLevel = probability.CurrentLevel();
  profile.ProbabilityIsUpgrading = probability.IsUpgrading();
  profile.ProbabilityUpgradeCompleted = probability.IsUpgradeCompleted();
  // Stored as 0 when nothing runs, so that no old clock remains in the profile.
  profile.ProbabilityUpgradeRemainSeconds =
      probability.IsUpgrading() ? probability.UpgradeRemainSeconds() : 0;
  profile.AutoCraftRarityFilterInitialized = true;
  FlagsOf(profile) = FlagsOf(state);

  float collected = state.IdleReward.PendingCollectionSeconds();
  // Written in both forms: 38 seconds also become 7 ticks and a remainder of 3.
  profile.IdleCollectionElapsedSeconds = collected;
  profile.IdlePendingTicks = static_cast<int>(collected / LEGACY_IDLE_INTERVAL_SECONDS);
  profile.IdleTimerSeconds = std::fmod(collected, LEGACY_IDLE_INTERVAL_SECONDS);
  profile.IdleClaimCooldownRemainSeconds = state.IdleReward.ClaimCooldownRemainSeconds();
  // Must be taken along with the clocks above. LoadProfile subtracts the time since this stamp, so
  // a clock saved without a new stamp would lose the same seconds twice.
  profile.IdleLastUpdateUnixSeconds = GetUtcUnixSeconds();
  _playerDataManager->Profile()->Save();
  // Only if a change is waiting; this also clears its deadline.
  if (_nextCurrencySave > 0) SaveCurrencies(state);
  _playerDataManager->Pet()->UpdatePetSlotNotice();
  _nextProbabilityProfileSave = 0;
}

void VelmoraGameSaves::SaveCurrencies(const VelmoraGameState& state) {
  _nextCurrencySave = 0;
  if (!_playerDataManager) return;
  for (CurrencyType type : Currencies) {
    int64_t balance = state.Wallet.Get(type);
    // Unseen crafts are added back to the saved balance only, not to the wallet: with 40 in the
    // wallet and 3 unseen, 43 is saved.
    if (type == CurrencyType::Essence) balance += state.PendingCrafts.UnseenCount();
    // Remembers the new balance and writes it only if it differs from the last one.
    if (std::exchange(_savedBalances[type], balance) != balance) {
      _playerDataManager->GetCurrency(type)->Set(balance);
    }
  }
}

void VelmoraGameSaves::FollowSavedCurrencies(VelmoraGameState& state) {
  for (CurrencyType type : Currencies) {
    int64_t saved = _playerDataManager->GetCurrency(type)->Value();
    // Only the difference is applied, so that gains not yet saved survive: last seen 100, now
    // saved 130, wallet 105 gives 135.
    int64_t change = saved - std::exchange(_savedBalances[type], saved);
    if (change != 0) state.Wallet.Set(type, state.Wallet.Get(type) + change);
  }
}

// A moment later -------------------------------------------------------------------------------------------

void VelmoraGameSaves::QueueCurrencies() {
  // Later changes don't move the deadline. Otherwise a steady stream of them could put off the
  // save without end.
  if (_nextCurrencySave == 0) _nextCurrencySave = engine::Time::RealNow() + CURRENCY_SAVE_DEBOUNCE_SECONDS;
}

void VelmoraGameSaves::QueueProbability(const VelmoraGameState& state) {
  if (!_playerDataManager) return;
  const VelmoraProfileModel& saved = _playerDataManager->Profile()->Model();
  const VelmoraProbabilitySystem& now = state.Probability;
  if (saved.ProbabilityLevel != now.CurrentLevel() || saved.ProbabilityIsUpgrading != now.IsUpgrading() ||
      saved.ProbabilityUpgradeCompleted != now.IsUpgradeCompleted()) {
    // A level, a start or an end of an upgrade is saved now; only the running clock may wait.
    return SaveProfile(state);
  }
  if (_nextProbabilityProfileSave > 0) return;
  _nextProbabilityProfileSave = engine::Time::RealNow() + PROBABILITY_PROFILE_SAVE_DEBOUNCE_SECONDS;
}

bool VelmoraGameSaves::IsDue(double time) {
  // 0 means that nothing is queued, and must not count as a time long past.
  return time > 0 && engine::Time::RealNow() >= time;
}

void VelmoraGameSaves::Flush(const VelmoraGameState& state) {
  // The profile goes first: it takes waiting balances along and clears their deadline, so the next
  // line then has nothing to do.
  if (IsDue(_nextProbabilityProfileSave)) SaveProfile(state);
  if (IsDue(_nextCurrencySave)) SaveCurrencies(state);
}

}  // namespace Quillora
