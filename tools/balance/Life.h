#pragma once

#include <map>
#include <string>
#include <vector>

#include "balance/Player.h"

namespace Quillora::Balance {

extern const Habits Average, Keen;

// What remains of a player after some days.
struct Life {
  Habits Who;
  std::vector<Snapshot> Course;    // after each fight
  std::vector<Snapshot> Evenings;  // at the end of each day
  std::vector<std::vector<std::string>> News;
  std::map<GameplayFeatureType, Player::Moment> Opened;
};

// Begins anew with the tables as they are on the disk. The same luck gives the same life.
Life Live(const Habits& who, int days, int luck = 1);

// Prints how strong a wizard has to be to win each stage: 0 is one with eight Common spells of level 1, and
// each 1 more means twice the attack and hit points.
void PrintNeededStrengths();

}  // namespace Quillora::Balance
