#pragma once

#include <vector>

#include "hexgame/PlayerData/TholmItemInfo.h"

namespace Tarnholm {

// Pays the player for a battle that has ended, and notes what it means for his progress; all of it is saved
// together, so nothing is ever paid twice. Answers what he got for the battle.
//
// Every battle pays for its perk level. A win also pays for itself, and new stages won in a row pay more. What
// the first completion of a stage brings is shown in the menu afterwards.
std::vector<TholmItemInfo> PayStage(int stage, int rogueliteLevel, bool isWin);

bool EndsStreak(int lostStage);  // whether a defeat there costs the player his wins in a row

}  // namespace Tarnholm
