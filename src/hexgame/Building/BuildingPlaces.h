#pragma once

#include <string>
#include <vector>

#include "hexgame/Hex/HexGrid.h"

namespace Tarnholm {

// The cells that a building covers, as offsets from its own: "0_0;1_0" or "0,0|1,0". Its own is always among
// them; what is no offset is left out.
std::vector<HexCoord> ParseFootprint(std::string text);
// "Blue;Neutral"; what is no area is left out.
std::vector<HexArea> ParseZones(std::string text);

}  // namespace Tarnholm
