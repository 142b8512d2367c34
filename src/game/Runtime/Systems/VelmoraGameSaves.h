#pragma once

#include <cstdint>
#include <map>

#include "engine/scene/SceneObject.h"
#include "game/Runtime/Data/VelmoraDefine.h"
#include "game/Runtime/PlayerData/VelmoraPlayerModels.h"
#include "game/Runtime/Systems/CurrencyWallet.h"
#include "game/Runtime/Systems/IdleRewardSystem.h"
#include "game/Runtime/Systems/VelmoraInventorySystem.h"
#include "game/Runtime/Systems/VelmoraPendingCrafts.h"
#include "game/Runtime/Systems/VelmoraProbabilitySystem.h"

namespace Quillora {

class VelmoraPlayerDataManager;

// All that the player has and has reached, but for pets, dungeons and his place in the campaign.
struct VelmoraGameState {
  CurrencyWallet Wallet;
  VelmoraInventorySystem Inventory;
  VelmoraProbabilitySystem Probability;
  IdleRewardSystem IdleReward;
  VelmoraPendingCrafts PendingCrafts;

  bool AutoCraftFeatureUnlocked = false;
  int AutoCraftRarityFilterMask = VelmoraPlayerProfile::AUTO_CRAFT_FILTER_MAX_MASK;
  int GameplayFeatureUnlockNotifiedMask = 0;
  int ProbabilityLevelRewardClaimedMask = 0;
  bool IsCampaignWon = false, IsVictoryTold = false;
};

// Carries the game's state into the player's saved data and back. Nothing is written before it has been read.
//
// Spells and progress are saved at once. Balances change with every kill, and the spell book's clock ticks in
// every frame: those are saved a moment after the first change. Balances also go along with whatever is saved
// at once: a claimed reward and what it paid can't be parted by a kill.
class VelmoraGameSaves {
public:
  static constexpr double CURRENCY_SAVE_DEBOUNCE_SECONDS = 0.25;
  static constexpr double PROBABILITY_PROFILE_SAVE_DEBOUNCE_SECONDS = 0.5;

  // `start`: the stage where the campaign goes on. False, and all stays as it is, if there is nothing to read
  // from.
  bool Load(VelmoraGameState& state, BattleProgress& start);
  VelmoraPlayerDataManager* PlayerData() const { return _playerDataManager; }  // none before that

  void SaveAll(const VelmoraGameState& state);
  void SaveSpells(const VelmoraGameState& state);
  void SaveProfile(const VelmoraGameState& state);
  void SaveProgress(const VelmoraGameState& state, BattleProgress progress);
  void SaveCurrencies(const VelmoraGameState& state);
  // Other code also changes the saved balances. This applies such changes to the wallet.
  void FollowSavedCurrencies(VelmoraGameState& state);

  void QueueCurrencies();
  void QueueProbability(const VelmoraGameState& state);  // at once if more than its clock has changed
  void Flush(const VelmoraGameState& state);             // saves what is due

private:
  void LoadBalances(VelmoraGameState& state);
  void LoadProfile(VelmoraGameState& state) const;
  static bool IsDue(double time);

  engine::Ref<VelmoraPlayerDataManager> _playerDataManager;
  std::map<CurrencyType, int64_t> _savedBalances;  // as last seen
  // In real time; 0 for nothing.
  double _nextCurrencySave = 0;
  double _nextProbabilityProfileSave = 0;
};

}  // namespace Quillora
