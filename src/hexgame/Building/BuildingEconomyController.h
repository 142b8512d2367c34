#pragma once

#include <string>

#include "hexgame/Building/BuildingController.h"

// Buildings that earn gold.

namespace engine {
class TextRenderer;
}

namespace Tarnholm {

class ArcFlySprite;
class BuildingSkeletonRenderer;

// Pays gold each time its cooldown is full.
class BuildingEconomyController : public BuildingController {
  COMPONENT(BuildingEconomyController)
protected:
  bool Work() override;

private:
  void ShowGoldText(int gold);

  const engine::Sprite* _coinSprite = nullptr;
  engine::Color _goldTextColor{1, 0.9f, 0.2f, 1};
  float _goldTextDuration = 0.9f;
};

class BuildingFarmlandController : public BuildingEconomyController {
  COMPONENT(BuildingFarmlandController)
};
class BuildingMineController : public BuildingEconomyController {
  COMPONENT(BuildingMineController)
};
// Earns nothing itself.
class BuildingWindmillController : public BuildingController {
  COMPONENT(BuildingWindmillController)
public:
  std::vector<BuildingStats> OwnStats() const override {
    return {BuildingStats::HP, BuildingStats::GoldPerCycle};
  }

protected:
  bool CanWork() const override { return false; }
};

// Stores the gold that it earns, up to a limit. The player gets it by selling the bank.
class BuildingBankController : public BuildingController {
  COMPONENT(BuildingBankController)
public:
  int StoredGold() const { return _bankStored; }
  std::vector<BuildingStats> OwnStats() const override {
    return {BuildingStats::HP, BuildingStats::GoldSaved, BuildingStats::ProductionTime};
  }
  std::optional<double> GetStatNow(BuildingStats stat) override {
    return stat == BuildingStats::GoldSaved ? std::optional(_bankStored) : std::nullopt;
  }
  int GetSellRefundAmount() const override { return _bankStored; }
  std::string GetSkinName() const override;  // tells how full it is
  void UpdateDT(float dt) override;
  void ShowSigns() override;

protected:
  void OnWake() override;
  void OnEnable() override;
  void OnDisable() override;
  int Stored() const override { return _bankStored; }
  void SetStored(int stored) override { Store(stored); }
  void OnSold() override;
  void ApplySellRefund(int amount) override {}  // paid when it was sold
  bool CanWork() const override { return !IsFull(); }
  bool Work() override;
  void ForgetWork() override;

private:
  bool IsFull() const;
  void Store(int gold);  // in place of what it has
  void ShowFull(bool isFull);

  engine::Ref<engine::TextRenderer> _storedGoldText;
  engine::Ref<engine::SceneObject> _maxStoredIndicator;
  engine::Ref<BuildingSkeletonRenderer> _skeletonRenderer;

  int _bankStored = 0;
};

// Belongs to whoever stood on it last, and pays the player as long as that was one of his troops.
class BuildingResourceMineController : public BuildingController {
  COMPONENT(BuildingResourceMineController)
public:
  bool IsActive() const { return _isActive; }  // the player's
  void UpdateDT(float dt) override;
  void ShowSigns() override;  // by its tiles

protected:
  void OnDisable() override;
  bool Work() override;
  void ForgetWork() override;
  int Stored() const override { return _isActive; }
  void SetStored(int stored) override { _isActive = stored > 0; }

private:
  void UpdateActivation(float dt);
  bool HasUnitOnFootprint(const std::string& teamId) const;
  void SetGround(const engine::Sprite* sprite);
  void Pay(int gold);
  void ShowGoldText(int gold, engine::Vector2 position);
  engine::Vector2 GetWorldCenter() const;

  std::string _blueTeamId = "Blue", _redTeamId = "Red";
  float _scanInterval = 0.1f;
  const engine::Sprite* _neutralSprite = nullptr;  // of its tiles
  const engine::Sprite* _takenSprite = nullptr;
  const engine::Sprite* _coinSprite = nullptr;
  engine::Ref<ArcFlySprite> _coinPrefab;
  float _coinFlySpeed = 20;
  float _coinArcHeight = 0.7f;
  engine::Vector2 _coinStartOffset{0, 0.1f}, _coinTargetOffset{0, 0.1f};
  std::string _coinSortingLayer;
  int _coinSortingOrder = 100;
  engine::Color _goldTextColor{1, 0.9f, 0.2f, 1};
  float _goldTextDuration = 0.9f;
  engine::Vector2 _goldTextOffset{0, 0.7f};

  float _scanTimer = 0;
  bool _isActive = false;
  std::vector<HexCoord> _paintedCells;
  bool _paintedActive = false;
  int _paintedVersion = 0;
};

}  // namespace Tarnholm
