/*
 * Ties a dungeon's entry costs and rewards to the player's wallet. SetWallet chooses the pair of
 * objects for a scene: with a wallet both work on that same one, without it rewards go to the log.
 * Blank items and amounts of zero or less are dropped.
 */
#include "game/Runtime/Dungeon/VelmoraDungeonSurroundings.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "frameworks/core/Utils/Format.h"
#include "game/Runtime/Systems/CurrencyWallet.h"

namespace Quillora::Dungeon::Integration {

using Rewards::RewardGrant;

// Energy is checked first, then keys, and spending comes last, so these refusals take nothing.
// With 30 in the wallet, a cost of 50 stops at the first check.
bool VelmoraEntryCostConsumer::TryConsume(const Config::EntryCostRow& entryCost, std::string& failReason) {
  failReason.clear();
  if (_wallet.Get(_energyCurrency) < entryCost.EnergyAmount) {
    failReason = Orvo::Format("Not enough {0}.", _energyCurrency);
  } else if (entryCost.Keys() > 0) {
    failReason = Orvo::Format("Not enough key item '{0}'.", entryCost.KeyItemId);
  }
  return failReason.empty() && _wallet.TrySpend(_energyCurrency, entryCost.EnergyAmount);
}

void VelmoraRewardReceiver::GrantReward(const RewardGrant& reward) {
  if (reward.Amount <= 0 || engine::IsBlank(reward.ItemId)) return;
  // Currencies have the same names as items.
  if (std::optional<CurrencyType> currency = engine::ParseEnum<CurrencyType>(reward.ItemId, true)) {
    _wallet.Add(*currency, reward.Amount);
  } else {
    // This must hold a function, since calling an empty std::function throws.
    _customItemReceiver(reward);
  }
}

void LoggingRewardReceiver::GrantReward(const RewardGrant& reward) {
  if (reward.Amount <= 0 || engine::IsBlank(reward.ItemId)) return;
  engine::Log::Info(Orvo::Format("[DungeonReward] {0} +{1}", reward.ItemId, reward.Amount));
}

void SetWallet(DungeonSurroundings& scene, CurrencyWallet* wallet,
               VelmoraRewardReceiver::CustomItemReceiver customItemReceiver) {
  // Both objects keep a reference, so the wallet must outlive them. Without a wallet the item
  // receiver is dropped as well.
  if (wallet) {
    scene.RewardReceiver = std::make_unique<VelmoraRewardReceiver>(*wallet, std::move(customItemReceiver));
    scene.EntryCostConsumer = std::make_unique<VelmoraEntryCostConsumer>(*wallet, CurrencyType::Essence);
  } else {
    scene.RewardReceiver = std::make_unique<LoggingRewardReceiver>();
    scene.EntryCostConsumer = std::make_unique<NoopEntryCostConsumer>();
  }
}

}  // namespace Quillora::Dungeon::Integration
