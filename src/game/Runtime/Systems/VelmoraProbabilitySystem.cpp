/*
 * Leads the probability level through its upgrades and rolls the rarity of crafts from the weights
 * of the current level. TryStartUpgrade takes the gold and starts the clock, Tick or
 * TrySpeedUpWithGem brings it to CompleteUpgrade, and TryApplyUpgrade raises the level. The two
 * flags are not set at the same time, and both must be clear before the next upgrade can start.
 * OnChanged is raised after the fields have their new values, so listeners may read them.
 */
#include "game/Runtime/Systems/VelmoraProbabilitySystem.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/base/Random.h"
#include "game/Runtime/Config/SpellTables.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"
#include "game/Runtime/Systems/CurrencyWallet.h"
#include "game/Runtime/Systems/VelmoraInventorySystem.h"

namespace Quillora {

namespace {

const ConfigProbabilityLevelRecord* Find(int level) {
  return VelmoraConfigManager::ProbabilityLevel ? VelmoraConfigManager::ProbabilityLevel->Get(level)
                                                : nullptr;
}

}  // namespace

const ConfigProbabilityLevelRecord* VelmoraProbabilitySystem::CurrentConfig() const {
  return Find(_currentLevel);
}

void VelmoraProbabilitySystem::LoadState(int currentLevel, bool isUpgrading, float upgradeRemainSeconds,
                                         bool isUpgradeCompleted, bool notifyChange) {
  const auto& table = VelmoraConfigManager::ProbabilityLevel;
  // Without its table the level stays what the player has paid for.
  int highest = table && !table->Records().IsEmpty() ? table->GetMaxLevel() : std::max(currentLevel, 1) + 1;
  _currentLevel = std::clamp(currentLevel, 1, highest);
  // When the table is absent, highest lies one above the level, so a running or completed upgrade
  // isn't dropped here.
  bool hasNext = _currentLevel < highest;
  _isUpgrading = isUpgrading && upgradeRemainSeconds > 0 && hasNext;
  _upgradeRemainSeconds = _isUpgrading ? upgradeRemainSeconds : 0;
  // If the saved data claims both, the running upgrade wins.
  _isUpgradeCompleted = isUpgradeCompleted && hasNext && !_isUpgrading;
  if (notifyChange) OnChanged();
}

void VelmoraProbabilitySystem::Tick(float dt) {
  if (dt <= 0 || !_isUpgrading) return;
  _upgradeRemainSeconds -= dt;
  // Time beyond the end is dropped, so one long tick finishes at most one upgrade.
  if (_upgradeRemainSeconds <= 0) CompleteUpgrade();
  OnChanged();
}

void VelmoraProbabilitySystem::CompleteUpgrade() {
  _upgradeRemainSeconds = 0;
  _isUpgrading = false;
  _isUpgradeCompleted = true;
}

bool VelmoraProbabilitySystem::TryStartUpgrade(CurrencyWallet& wallet) {
  const ConfigProbabilityLevelRecord* config = CurrentConfig();
  // These checks come before the payment, so a refusal costs nothing. The last level has no next
  // row and can't be upgraded.
  if (_isUpgrading || _isUpgradeCompleted || !config || !Find(_currentLevel + 1)) return false;
  if (!wallet.TrySpend(CurrencyType::Gold, config->UpgradeGoldCost)) return false;
  _isUpgrading = true;
  _upgradeRemainSeconds = config->UpgradeSeconds;
  if (_upgradeRemainSeconds <= 0) CompleteUpgrade();
  OnChanged();
  return true;
}

int VelmoraProbabilitySystem::GetSpeedUpGemCost() const {
  const ConfigProbabilityLevelRecord* config = CurrentConfig();
  if (!_isUpgrading || !config || config->SpeedUpGemCost <= 0) return 0;
  if (config->UpgradeSeconds <= 0) return config->SpeedUpGemCost;
  // Saved time may be longer than the config now says; the price still doesn't exceed the full
  // one.
  double share = std::min(1.0, _upgradeRemainSeconds / config->UpgradeSeconds);
  // Rounded up: with 150 of 600 seconds left, a price of 10 becomes 2.5 and then 3. A running
  // upgrade that isn't free costs at least 1.
  return std::max(1, static_cast<int>(std::ceil(share * config->SpeedUpGemCost)));
}

bool VelmoraProbabilitySystem::IsSpeedUpFree() const {
  const ConfigProbabilityLevelRecord* config = CurrentConfig();
  return _isUpgrading && config && config->SpeedUpGemCost <= 0;
}

bool VelmoraProbabilitySystem::TrySpeedUpWithGem(CurrencyWallet& wallet) {
  int cost = GetSpeedUpGemCost();
  // A cost of 0 means either that nothing is running or that it is free, and only IsSpeedUpFree
  // tells these apart.
  if (cost <= 0 && !IsSpeedUpFree()) return false;
  if (!wallet.TrySpend(CurrencyType::Gem, cost)) return false;
  CompleteUpgrade();
  OnChanged();
  return true;
}

bool VelmoraProbabilitySystem::TryApplyUpgrade() {
  if (!_isUpgradeCompleted || !Find(_currentLevel + 1)) return false;
  _isUpgradeCompleted = false;
  ++_currentLevel;
  OnChanged();
  return true;
}

VelmoraRarity VelmoraProbabilitySystem::RollRarity() const {
  const ConfigProbabilityLevelRecord* config = CurrentConfig();
  if (!config) return VelmoraRarity::Common;
  const std::vector<int>& weights = config->ParseWeights();
  // Summed in 64 bits so that large weights can't overflow; negative ones count as 0.
  int64_t total = 0;
  for (int weight : weights) total += std::max(0, weight);
  if (total <= 0) return VelmoraRarity::Common;

  int64_t drawn =
      engine::Random::Range(0, static_cast<int>(std::min<int64_t>(total, std::numeric_limits<int>::max())));
  int rarity = 0;
  // Takes off one weight after the other until the draw falls below zero. With weights 70, 25 and
  // 5, a draw of 80 becomes 10, then -15, which gives the second rarity.
  for (int weight : weights) {
    ++rarity;
    drawn -= std::max(0, weight);
    if (drawn < 0) break;
  }
  return std::min(static_cast<VelmoraRarity>(rarity), VelmoraRarity::Divine);
}

bool VelmoraProbabilitySystem::TryGrantLevelReward(int& claimedMask,
                                                   VelmoraInventorySystem& inventory) const {
  const ConfigProbabilityLevelRecord* config = CurrentConfig();
  // Bit 30 is the highest one below the sign bit of the int mask, so later levels have no reward
  // here.
  if (_currentLevel > 30 || !config || !config->HasReward()) return false;
  int bit = 1 << _currentLevel;
  if (claimedMask & bit) return false;
  // Marks the reward as taken, so that the next call for this level grants nothing. Level 3 uses
  // the value 8.
  claimedMask |= bit;
  inventory.SetGuaranteedCraft(config->GetRewardSpellId(), config->GetRewardLevel());
  return true;
}

}  // namespace Quillora
