#pragma once

#include <vector>

#include "hexgame/Hex/HexCoord.h"

namespace Tarnholm {

class BuildingShopSlotUI;
class BuildingShopUI;
class UIRogueliteChoiceItem;
struct ConfigBuildingRecord;

// What somebody can see and do who plays a battle with the shop and the perks as a player has them.

// A place on the board for a building.
struct BuildingSpot {
  HexCoord Coord;
  std::vector<HexCoord> Around;  // the cells next to it, also those off the board
};

std::vector<BuildingSpot> FindSpots(const ConfigBuildingRecord& row);
BuildingShopUI* OpenShop();                           // none while it is hidden or something is dragged
std::vector<UIRogueliteChoiceItem*> PerksToChoose();  // none while there is no choice
void DragFromShop(BuildingShopSlotUI& slot, HexCoord coord);

}  // namespace Tarnholm
