// The part of the BuildingManager that deals with stars.

#include <algorithm>

#include "hexgame/Battle/BuffManager.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Building/BuildingManager.h"
#include "hexgame/Building/BuildingTouchDrag.h"
#include "hexgame/Config/BuildingTables.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/UI/CommonControls.h"
#include "hexgame/UI/Popups.h"
#include "hexgame/UI/UIBuildingPopups.h"

namespace Tarnholm {

namespace {

// Without a battle there is no gold, and only an upgrade that costs nothing counts as affordable.
int Gold() {
  const GamePlayManager* battle = GamePlayManager::Instance();
  return battle ? battle->Gold() : 0;
}

// 0 for a building that no table knows.
int MaxStarOf(const BuildingController& building) {
  if (!building.Id()) return 0;
  const ConfigBuildingRecord* row = ConfigManager::Building->GetByIdAndStar(building.ID(), building.Star());
  // A star without a row of its own falls back on the row of star 1 to learn the maximum.
  if (!row) row = ConfigManager::Building->GetByIdAndStar(building.ID(), 1);
  return row ? row->GetMaxStar() : 0;
}

bool IsAtMaxStar(const BuildingController& building) {
  int max = MaxStarOf(building);
  // A maximum of 0 means unknown, so such a building isn't reported as finished.
  return max > 0 && building.Star() >= max;
}

bool StandsReady(const BuildingController& building) {
  return building.HasCoord() && !building.IsLocked() && !building.IsUnderConstruction();
}

}  // namespace

// True means that a next star exists, not that it can be paid for; that is in CanAfford, which is
// set only on success. At star 2 of 3, NextStar becomes 3 and the cost comes from the row of star
// 3.
bool BuildingManager::TryGetUpgradeCost(const BuildingController& building, BuildingUpgradeInfo& info) const {
  info.NextStar = info.Cost = 0;
  if (!building.Config() || building.Star() >= MaxStarOf(building)) return false;
  info.NextStar = building.Star() + 1;
  const ConfigBuildingRecord* row = ConfigManager::Building->GetByIdAndStar(building.ID(), info.NextStar);
  if (!row) return false;
  // A negative cost in the table counts as free, so an upgrade can't hand out gold.
  info.Cost = std::max(0, row->UpgradeCost);
  info.CanAfford = Gold() >= info.Cost;
  return true;
}

bool BuildingManager::TryGetUpgradeInfo(const BuildingController* building, BuildingUpgradeInfo& info) const {
  info = {};
  if (!building || !building->Config()) return false;
  // Set before the castle test, so the caller learns it for other buildings too, though these get
  // false.
  info.IsMax = IsAtMaxStar(*building);
  if (!building->IsCastleBuilding()) return false;
  bool canUpgrade = TryGetUpgradeCost(*building, info);
  // Has to follow TryGetUpgradeCost, which sets the cost to 0 even when it fails.
  if (info.IsMax) info.Cost = -1;
  return canUpgrade;
}

bool BuildingManager::TryGetCastleUpgradeInfo(BuildingTeam team, BuildingUpgradeInfo& info) const {
  info = {.Cost = 0};
  const BuildingController* castle = GetCastle(team);
  if (!castle || !TryGetUpgradeCost(*castle, info)) return false;
  // During construction the cost is still reported, but the upgrade shows as not affordable.
  info.CanAfford = info.CanAfford && !castle->IsUnderConstruction();
  return true;
}

bool BuildingManager::TryUpgradeFromPopup(BuildingController* building) {
  BuildingUpgradeInfo info;
  if (!building || !StandsReady(*building) || !building->IsCastleBuilding()) return false;
  if (!TryGetUpgradeCost(*building, info)) return false;
  GamePlayManager* battle = GamePlayManager::Instance();
  // Gold is spent after all other checks, so no refusal can follow the payment.
  if (!battle || !battle->TrySpendGold(info.Cost)) return false;
  OnCastleStarChanged(building->Team(), info.NextStar);
  building->BeginUpgrade(info.NextStar,
                         ConfigManager::Building->GetByIdAndStar(building->ID(), info.NextStar));
  RefreshUpgradeIndicators();
  return true;
}

void BuildingManager::TryShowUpgradePopup(BuildingController* building) {
  if (!building || !StandsReady(*building)) return;
  ShowPopup(PopupName::BuildingUpgrade, UIBuildingUpgradePopup::Param{.Building = building});
}

bool BuildingManager::TryShowCastleUpgradePopup(BuildingTeam team) {
  BuildingController* castle = GetCastle(team);
  TryShowUpgradePopup(castle);
  // Tells whether there is a castle, not whether the popup opened: a locked one, or one being
  // built, gives true without a popup.
  return castle != nullptr;
}

void BuildingManager::HandleCastleUpgradeCompleted(BuildingController* castle) {
  if (!castle || !castle->IsCastleBuilding()) return;
  int castleStar = GetCastleStar(castle->Team());
  std::vector<BuildingController*> buildings = _buildings;  // upgrades may change the list
  for (BuildingController* building : buildings) {
    if (building->Team() != castle->Team() || building->IsCastleBuilding()) continue;
    // Others follow the castle up to their own maximum: with the castle at 3, a building at star 1
    // with a maximum of 2 goes to 2. One that no table knows gets 0 here and stays as it is.
    int star = std::min(castleStar, MaxStarOf(*building));
    if (!building->IsUnderConstruction() && building->Star() < star) building->UpgradeInstant(star);
  }
  OnCastleStarChanged(castle->Team(), castleStar);
  RefreshUpgradeIndicators();
  BuffManager* perks = BuffManager::InBattle();
  // Tokens and experience are given for the Blue castle only; the buildings of either team have
  // already risen.
  if (!perks || castle->Team() != BuildingTeam::Blue) return;
  perks->AddToken(perks->GetTokenPerUpgradeBonus());
  perks->AddRogueliteExp(perks->GetExpPerUpgradeBonus());
}

void BuildingManager::RefreshActiveBuildingStats() {
  for (BuildingController* building : _buildings) building->RefreshRogueliteBonus();
}

void BuildingManager::UpdateUpgradeIndicators() {
  for (BuildingController* building : _buildings) {
    BuildingUpgradeInfo info;
    bool canUpgrade =
        building->IsCastleBuilding() && StandsReady(*building) && TryGetUpgradeCost(*building, info);
    // Info is filled only if canUpgrade holds, so that is tested first. Buildings other than
    // castles never show the sign, as they rise with their castle.
    building->SetUpgradeIndicatorVisible(canUpgrade && info.CanAfford);
    building->SetUpgradeAttention(false);
    building->ShowSigns();
  }
  BuildingController* dragged =
      BuildingTouchDrag::IsAnyDragging() ? BuildingTouchDrag::CurrentDraggingBuilding() : nullptr;
  // Comes after the loop, which may just have switched the sign on for the dragged building.
  if (dragged) {
    dragged->SetUpgradeIndicatorVisible(false);
    dragged->SetUpgradeAttention(false);
  }
  // Also called with null, when nothing is dragged.
  UpdateWorkshopFade(dragged);
}

}  // namespace Tarnholm
