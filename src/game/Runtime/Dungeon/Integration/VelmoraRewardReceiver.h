#pragma once

#include <functional>

#include "game/Runtime/Dungeon/Rewards/IRewardReceiver.h"

namespace Quillora {
class CurrencyWallet;
}

namespace Quillora::Dungeon::Integration {

// Puts gold, essence and gems into the wallet, and hands everything else on.
class VelmoraRewardReceiver : public Rewards::IRewardReceiver {
public:
  using CustomItemReceiver = std::function<void(const Rewards::RewardGrant&)>;

  VelmoraRewardReceiver(CurrencyWallet& wallet, CustomItemReceiver customItemReceiver)
      : _wallet(wallet), _customItemReceiver(std::move(customItemReceiver)) {}
  void GrantReward(const Rewards::RewardGrant& reward) override;

private:
  CurrencyWallet& _wallet;
  CustomItemReceiver _customItemReceiver;
};

// For scenes without a wallet.
class LoggingRewardReceiver : public Rewards::IRewardReceiver {
public:
  void GrantReward(const Rewards::RewardGrant& reward) override;
};

}  // namespace Quillora::Dungeon::Integration
