/*
 * Charges the energy part of an entry cost to the wallet, after all checks have passed, so that a
 * refused entry takes nothing.
 */
#include "game/Runtime/Dungeon/Integration/VelmoraEntryCostConsumer.h"

#include "frameworks/core/Utils/Format.h"
#include "game/Runtime/Systems/CurrencyWallet.h"

namespace Quillora::Dungeon::Integration {

bool VelmoraEntryCostConsumer::TryConsume(const Config::EntryCostRow& entryCost, std::string& failReason) {
  failReason.clear();
  if (_wallet.Get(_energyCurrency) < entryCost.EnergyAmount) {
    failReason = Orvo::Format("Not enough {0}.", _energyCurrency);
  } else if (entryCost.Keys() > 0) {
    failReason = Orvo::Format("Not enough key item '{0}'.", entryCost.KeyItemId);
  }
  return failReason.empty() && _wallet.TrySpend(_energyCurrency, entryCost.EnergyAmount);
}

}  // namespace Quillora::Dungeon::Integration
