#pragma once

#include "hexgame/Building/BuildingController.h"
#include "hexgame/Building/IBuildingBuffVisualTextProvider.h"

namespace engine {
class TextRenderer;
}

namespace Tarnholm {

class BuildingSkeletonRenderer;

// Stores the gold that it earns, up to a limit. The player gets it by selling the bank.
class BuildingBankController : public BuildingController, public TokenBuffTextProvider {
  COMPONENT(BuildingBankController)
public:
  int StoredGold() const { return _bankStored; }
  int GetSellRefundAmount() const override { return _bankStored; }
  std::string GetSkinName() const override;  // tells how full it is
  void UpdateDT(float dt) override;

protected:
  void OnWake() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnSold() override;
  void ApplySellRefund(int amount) override {}  // paid when it was sold
  void ForgetWork() override;

private:
  bool IsFull() const;
  void Store(int gold);  // in place of what it has
  void ShowFull(bool isFull);

  engine::Ref<engine::TextRenderer> _storedGoldText;
  engine::Ref<engine::SceneObject> _maxStoredIndicator;
  engine::Ref<BuildingSkeletonRenderer> _skeletonRenderer;

  float _cooldownTimer = 0;
  int _bankStored = 0;
};

}  // namespace Tarnholm
