#pragma once

#include <vector>

#include "hexgame/Config/RogueliteChoiceId.h"
#include "hexgame/Hex/HexCoord.h"

namespace Tarnholm {

struct ConfigBuildingRecord;

// What an experienced player thinks of the battle as it stands.

bool ServesWar(const ConfigBuildingRecord& row);
// Of a building with those cells around it, for its price: 1 is a farm or barracks without good neighbours.
float JudgeBuilding(const ConfigBuildingRecord& row, const std::vector<HexCoord>& around);
// How much stronger the next star of a perk makes the army as it is.
float JudgePerk(RogueliteChoiceId id, float seconds);
// How much an army is wanted now, compared with gold for later: up to 4.
float JudgeDanger(float seconds);

}  // namespace Tarnholm
