/*
 * Turns elapsed seconds into gold and essence. Tick and LoadState both feed Advance, which moves
 * one shared collection clock up to its cap and the cooldown down to 0; the pending amounts are
 * computed from that clock whenever they are asked for. Claim pays them into the wallet and
 * restarts both.
 */
#include "game/Runtime/Systems/IdleRewardSystem.h"

#include <algorithm>
#include <tuple>

#include "game/Runtime/Data/VelmoraDefine.h"
#include "game/Runtime/Systems/CurrencyWallet.h"

namespace Quillora {

int64_t IdleRewardSystem::PendingGold() const {
  // Only whole intervals count: if one took 10 seconds, 25 seconds would pay for 2.
  return static_cast<int64_t>(_collectionElapsedSeconds / VelmoraDefine::IdleGoldIntervalSeconds) *
         VelmoraDefine::IdleGoldPerInterval;
}

int64_t IdleRewardSystem::PendingEssence() const {
  return static_cast<int64_t>(_collectionElapsedSeconds / VelmoraDefine::IdleEssenceIntervalSeconds) *
         VelmoraDefine::IdleEssencePerInterval;
}

bool IdleRewardSystem::CanClaim() const {
  return _claimCooldownRemainSeconds <= 0 && (PendingEssence() > 0 || PendingGold() > 0);
}

bool IdleRewardSystem::IsCollectionCapped() const {
  return _collectionElapsedSeconds >= VelmoraDefine::IdleMaxCollectionSeconds;
}

void IdleRewardSystem::Advance(double seconds) {
  _claimCooldownRemainSeconds = std::max(0.0, _claimCooldownRemainSeconds - seconds);
  _collectionElapsedSeconds =
      std::clamp<double>(_collectionElapsedSeconds + seconds, 0, VelmoraDefine::IdleMaxCollectionSeconds);
}

void IdleRewardSystem::Tick(float dt) {
  if (dt <= 0) return;
  // Listeners hear only of a change in these three, not of each frame.
  auto shown = [this] { return std::tuple(CanClaim(), PendingEssence(), PendingGold()); };
  auto before = shown();
  Advance(dt);
  if (shown() != before) OnChanged();
}

bool IdleRewardSystem::Claim(CurrencyWallet& wallet) {
  if (!CanClaim()) return false;
  // Read before the clock is reset, since both amounts come from it.
  int64_t essence = PendingEssence(), gold = PendingGold();
  _collectionElapsedSeconds = 0;
  _claimCooldownRemainSeconds = VelmoraDefine::IdleClaimCooldownSeconds;
  wallet.Add(CurrencyType::Essence, essence);
  wallet.Add(CurrencyType::Gold, gold);
  OnChanged();
  return true;
}

void IdleRewardSystem::LoadState(float collectionElapsedSeconds, float claimCooldownRemainSeconds,
                                 int64_t offlineElapsedSeconds) {
  _collectionElapsedSeconds = std::max(0.0f, collectionElapsedSeconds);
  _claimCooldownRemainSeconds = claimCooldownRemainSeconds;
  // Negative seconds, as after a clock was set back, count as 0. The cooldown runs down while the
  // player is away, too.
  Advance(static_cast<double>(std::max<int64_t>(0, offlineElapsedSeconds)));
}

}  // namespace Quillora
