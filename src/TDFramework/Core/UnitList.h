/*
 * Lets headers name a list of units without including Unit.
 */
#pragma once

#include <vector>

namespace TD {

class Unit;
using UnitList = std::vector<Unit*>;

}  // namespace TD
