#pragma once

#include "hexgame/Building/BuildingController.h"

namespace Tarnholm {

// A building with weapons, which are as good as its row in ConfigTower says.
class BuildingTowerController : public BuildingController {
  COMPONENT(BuildingTowerController)
public:
  void UpdateDT(float dt) override { UpdateConstruction(dt); }

protected:
  void OnWake() override;
  void OnEnable() override;

private:
  void ApplyTowerConfig();
};

// Stands in the way.
class BuildingRockController : public BuildingController {
  COMPONENT(BuildingRockController)
public:
  void UpdateDT(float dt) override {}
};

}  // namespace Tarnholm
