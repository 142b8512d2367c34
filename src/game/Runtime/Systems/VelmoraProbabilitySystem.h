#pragma once

#include "engine/base/Callback.h"
#include "game/Runtime/Data/VelmoraDefine.h"

namespace Quillora {

class CurrencyWallet;
class VelmoraInventorySystem;
struct ConfigProbabilityLevelRecord;

// The probability level: the higher, the rarer the spells that are crafted. An upgrade costs gold, takes its
// time or gems, and then waits until the player applies it.
class VelmoraProbabilitySystem {
public:
  engine::Event<> OnChanged;  // also with every tick of a running upgrade

  int CurrentLevel() const { return _currentLevel; }
  bool IsUpgrading() const { return _isUpgrading; }
  bool IsUpgradeCompleted() const { return _isUpgradeCompleted; }  // waits to be applied
  float UpgradeRemainSeconds() const { return static_cast<float>(_upgradeRemainSeconds); }
  const ConfigProbabilityLevelRecord* CurrentConfig() const;  // none without the table

  void LoadState(int currentLevel, bool isUpgrading, float upgradeRemainSeconds, bool isUpgradeCompleted,
                 bool notifyChange);
  void Tick(float dt);

  bool TryStartUpgrade(CurrencyWallet& wallet);
  int GetSpeedUpGemCost() const;  // for the time that remains
  bool IsSpeedUpFree() const;
  bool TrySpeedUpWithGem(CurrencyWallet& wallet);
  bool TryApplyUpgrade();

  // The rarity of one craft.
  VelmoraRarity RollRarity() const;

  // Makes the level's reward the next craft, if it has one that the mask doesn't know yet (bit L for level
  // L). Save the mask then.
  bool TryGrantLevelReward(int& claimedMask, VelmoraInventorySystem& inventory) const;

private:
  void CompleteUpgrade();

  int _currentLevel = 1;
  bool _isUpgrading = false;
  bool _isUpgradeCompleted = false;
  double _upgradeRemainSeconds = 0;
};

}  // namespace Quillora
