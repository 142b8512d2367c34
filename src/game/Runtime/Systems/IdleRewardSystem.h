#pragma once

#include <cstdint>

#include "engine/base/Callback.h"

namespace Quillora {

class CurrencyWallet;

// Collects gold and essence while time passes, in the game and away from it, up to four hours.
class IdleRewardSystem {
public:
  engine::Event<> OnChanged;  // something that is shown has changed: about once a second

  int64_t PendingGold() const;
  int64_t PendingEssence() const;
  float PendingCollectionSeconds() const { return static_cast<float>(_collectionElapsedSeconds); }
  float ClaimCooldownRemainSeconds() const { return static_cast<float>(_claimCooldownRemainSeconds); }
  bool CanClaim() const;
  bool IsCollectionCapped() const;

  void Tick(float dt);
  // Pays what is pending; then the next claim has to wait.
  bool Claim(CurrencyWallet& wallet);
  // Continues from the saved state, and adds the seconds that have passed since.
  void LoadState(float collectionElapsedSeconds, float claimCooldownRemainSeconds,
                 int64_t offlineElapsedSeconds);

private:
  void Advance(double seconds);

  double _collectionElapsedSeconds = 0;
  double _claimCooldownRemainSeconds = 0;
};

}  // namespace Quillora
