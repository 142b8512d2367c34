#pragma once

#include "hexgame/Building/BuildingController.h"
#include "hexgame/Building/IBuildingBuffVisualTextProvider.h"

namespace Tarnholm {

// Pays gold each time its cooldown is full. Windmills next door add theirs.
class BuildingEconomyController : public BuildingController {
  COMPONENT(BuildingEconomyController)
public:
  void UpdateDT(float dt) override;

protected:
  void ForgetWork() override { _cooldownTimer = 0; }

private:
  int CalculateGoldPerWave();
  void ShowGoldText(int gold);

  const engine::Sprite* _coinSprite = nullptr;
  engine::Color _goldTextColor{1, 0.9f, 0.2f, 1};
  float _goldTextDuration = 0.9f;

  float _cooldownTimer = 0;
};

class BuildingFarmlandController : public BuildingEconomyController, public TokenBuffTextProvider {
  COMPONENT(BuildingFarmlandController)
};

// Pays for every free tile around it.
class BuildingMineController : public BuildingEconomyController, public TokenBuffTextProvider {
  COMPONENT(BuildingMineController)
};

// Earns nothing itself.
class BuildingWindmillController : public BuildingController, public TokenBuffTextProvider {
  COMPONENT(BuildingWindmillController)
public:
  void UpdateDT(float dt) override;
};

}  // namespace Tarnholm
