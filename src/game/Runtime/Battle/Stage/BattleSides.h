#pragma once

#include "TDFramework/Core/TextId.h"

namespace TD {
class Unit;
}

namespace Quillora {

// It is there, on the field; dead or alive.
bool IsUnitAvailable(const TD::Unit* unit);
bool IsUnitAlive(const TD::Unit* unit);

// Who fights against whom, and how each side walks.
class BattleSides {
  DESCRIBED(BattleSides)
public:
  TD::TextId EnemyTeam() const { return _enemyTeamId; }

  // Lets a unit fight the other side: enemies walk to the left along the row that they stand in, everybody
  // else to the right along the lane. A unit without a controller for this battle gets one.
  void PrepareController(TD::Unit& unit, float laneY) const;

private:
  TD::TextId _playerTeamId = "Blue";
  TD::TextId _enemyTeamId = "Red";
};

}  // namespace Quillora
