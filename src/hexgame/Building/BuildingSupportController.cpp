/*
 * Keeps a list of the neighbours this building supports and calls the subclass's Support or
 * Withdraw just for those that enter or leave it. The list is renewed on a timer and when
 * construction completes, and emptied when the building has no tile, is disabled or forgets its
 * work.
 */
#include "hexgame/Building/BuildingSupportController.h"

#include <algorithm>

namespace Tarnholm {

DESCRIBE(BuildingSupportController) {
  BASE(BuildingController);
  FIELDS(_refreshInterval);
}

void BuildingSupportController::UpdateDT(float dt) {
  if (UpdateConstruction(dt)) return;
  if (!HasCoord()) return ClearBuffs();
  _refreshTimer += dt;
  if (_refreshTimer < _refreshInterval) return;
  _refreshTimer = 0;
  RefreshBuffs();
}

void BuildingSupportController::RefreshBuffs() {
  std::vector<engine::Ref<BuildingController>> current;
  auto has = [](const auto& list, const BuildingController* building) {
    return std::find(list.begin(), list.end(), building) != list.end();
  };
  for (BuildingController* neighbor : Around().Buildings) {
    // The last test keeps a neighbour that is listed twice from being supported twice.
    if (neighbor->Team() == Team() && Supports(*neighbor) && !has(current, neighbor))
      current.push_back(neighbor);
  }
  std::vector<engine::Ref<BuildingController>> before = std::exchange(_buffed, current);
  // With A and B before and B and C now, A is withdrawn, C supported and B left alone.
  for (BuildingController* neighbor : before) {
    if (neighbor && !has(current, neighbor)) Withdraw(*neighbor);
  }
  for (BuildingController* neighbor : current) {
    if (!has(before, neighbor)) Support(*neighbor);
  }
}

void BuildingSupportController::ClearBuffs() {
  for (BuildingController* neighbor : std::exchange(_buffed, {})) {
    if (neighbor) Withdraw(*neighbor);
  }
}

void BuildingSupportController::OnDisable() {
  BuildingController::OnDisable();
  ClearBuffs();
}

void BuildingSupportController::ForgetWork() {
  _refreshTimer = 0;
  ClearBuffs();
}

void BuildingSupportController::OnConstructionCompleted() {
  BuildingController::OnConstructionCompleted();
  _refreshTimer = 0;
  RefreshBuffs();
}

}  // namespace Tarnholm
