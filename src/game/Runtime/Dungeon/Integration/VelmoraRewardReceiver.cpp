/*
 * Hands out what a run has won: an id that names a currency goes to the wallet and any other to
 * the scene's callback, while the second receiver only logs.
 */
#include "game/Runtime/Dungeon/Integration/VelmoraRewardReceiver.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "frameworks/core/Utils/Format.h"
#include "game/Runtime/Systems/CurrencyWallet.h"

namespace Quillora::Dungeon::Integration {

using Rewards::RewardGrant;

void VelmoraRewardReceiver::GrantReward(const RewardGrant& reward) {
  if (reward.Amount <= 0 || engine::IsBlank(reward.ItemId)) return;
  // Currencies have the same names as items.
  if (std::optional<CurrencyType> currency = engine::ParseEnum<CurrencyType>(reward.ItemId, true)) {
    _wallet.Add(*currency, reward.Amount);
  } else {
    // The callback must not be empty, as calling an empty std::function throws.
    _customItemReceiver(reward);
  }
}

void LoggingRewardReceiver::GrantReward(const RewardGrant& reward) {
  // Skips the same rewards as the wallet's receiver, so none is logged that the other would drop.
  if (reward.Amount <= 0 || engine::IsBlank(reward.ItemId)) return;
  engine::Log::Info(Orvo::Format("[DungeonReward] {0} +{1}", reward.ItemId, reward.Amount));
}

}  // namespace Quillora::Dungeon::Integration
