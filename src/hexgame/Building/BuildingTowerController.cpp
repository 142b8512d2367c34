/*
 * Gives a tower the attack and weapon values of its config row, chosen by id and star, whenever it
 * is enabled or its star changes; a rock adds nothing of its own.
 */
#include "hexgame/Building/BuildingTowerController.h"

#include "TDFramework/Units/Unit.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Config/ConfigTower.h"
#include "hexgame/Units/WeaponRow.h"

namespace Tarnholm {

DESCRIBE(BuildingTowerController) {
  BASE(BuildingController);
}
DESCRIBE(BuildingRockController) {
  BASE(BuildingController);
}

void BuildingTowerController::OnWake() {
  BuildingController::OnWake();
  OnStarChanged.Add(this, &BuildingTowerController::ApplyTowerConfig);
}

void BuildingTowerController::OnEnable() {
  BuildingController::OnEnable();
  ApplyTowerConfig();
}

void BuildingTowerController::ApplyTowerConfig() {
  const ConfigTowerRecord* row = ConfigManager::Tower->GetByIdAndStar(ID(), Star());
  // Without a row for this star the tower keeps the values it had.
  if (!row || !Unit()) return;
  Unit()->Stat().Attack = row->Attack;
  for (const engine::Ref<TD::Weapon>& weapon : Unit()->Weapons()) {
    if (weapon) ApplyWeaponRow(*weapon, *row);
  }
}

}  // namespace Tarnholm
