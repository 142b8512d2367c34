#pragma once

#include <string>
#include <vector>

#include "balance/Life.h"

namespace Quillora::Balance {

// A line for each day.
void PrintDays(const Life& life);
// A line for each fight of the first hour.
void PrintFirstFights(const Life& life);

// What players would mind: features that open too early, too late or never, and days without anything new.
// Also prints when features open. `beginnings` are the first days of many players who differ in luck only.
std::vector<std::string> FindFaults(const Life& life, const std::vector<Life>& beginnings);

// The lives side by side, as an SVG picture.
std::string DrawLives(const std::vector<Life>& lives);

}  // namespace Quillora::Balance
