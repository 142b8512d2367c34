#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "hexgame/PlayerData/TholmUtils.h"

// What battles bring the player.

namespace Tarnholm {

// Pays the player for a battle that has ended, and notes what it means for his progress; all of it is saved
// together, so nothing is ever paid twice. Answers what he got for the battle.
//
// Every battle pays for its perk level. A win also pays for itself, and new stages won in a row pay more.
// What the first completion of a stage brings is shown in the menu afterwards.
std::vector<TholmItemInfo> PayStage(int stage, int rogueliteLevel, bool isWin);

// What he gets at least for winning his next stage, in coins.
double GetCoinsOfNextWin();

// Notes that the player is here again. True if he was away for hours: then rest has filled his streak, and
// his next win completes it, which pays most.
bool ComeBack();

// The next stage whose first completion brings something.
struct StageChest {
  int Stage = 0;
  std::optional<TholmItemInfo> Reward;  // none: all are won
};
StageChest FindNextChest();

// What a reward of the table ("Coin:20") comes to in a battle: skills make it more. None if it is nothing.
std::optional<TholmItemInfo> GetBattleReward(std::string_view text, double times = 1);

bool IsForStreak(int stage);     // whether a win there, or a defeat, counts for his wins in a row
bool EndsStreak(int lostStage);  // whether a defeat there costs him these

}  // namespace Tarnholm
