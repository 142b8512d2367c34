#pragma once

#include "game/Runtime/Data/VelmoraEnums.h"
#include "game/Runtime/Dungeon/Integration/IEntryCostConsumer.h"

namespace Quillora {
class CurrencyWallet;
}

namespace Quillora::Dungeon::Integration {

// Takes the energy out of the wallet, in this currency. Nobody has key items.
class VelmoraEntryCostConsumer : public IEntryCostConsumer {
public:
  VelmoraEntryCostConsumer(CurrencyWallet& wallet, CurrencyType energyCurrency)
      : _wallet(wallet), _energyCurrency(energyCurrency) {}
  bool TryConsume(const Config::EntryCostRow& entryCost, std::string& failReason) override;

private:
  CurrencyWallet& _wallet;
  const CurrencyType _energyCurrency;
};

// For scenes without a wallet.
class NoopEntryCostConsumer : public IEntryCostConsumer {
public:
  bool TryConsume(const Config::EntryCostRow& entryCost, std::string& failReason) override {
    failReason.clear();
    return true;
  }
};

}  // namespace Quillora::Dungeon::Integration
