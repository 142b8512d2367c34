#pragma once

#include <vector>

#include "hexgame/Config/PerkTables.h"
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

// What an experienced player thinks of the battle as it stands.

bool ServesWar(const ConfigBuildingRecord& row);
// The value of a building for its price, if these cells are around it. 1 is a farm or barracks without good
// neighbours.
float JudgeBuilding(const ConfigBuildingRecord& row, const std::vector<HexCoord>& around);
// How much stronger the next star of a perk makes the army as it is.
float JudgePerk(RogueliteChoiceId id, float seconds);
// How much an army is wanted now, compared with gold for later: up to 4.
float JudgeDanger(float seconds);

}  // namespace Tarnholm
