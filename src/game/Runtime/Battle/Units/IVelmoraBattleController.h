#pragma once

#include "TDFramework/Core/TextId.h"

namespace TD {
class Unit;
}

namespace Quillora {

// What the battle asks of a unit's controller: whom it moves, and whose enemy that is.
class IVelmoraBattleController {
public:
  virtual ~IVelmoraBattleController() = default;
  virtual void BindUnit(TD::Unit* unit, TD::TextId targetTeamId) = 0;
};

// One that keeps to a horizontal line. The direction is +1 to the right or -1.
class IVelmoraLaneMover {
public:
  virtual ~IVelmoraLaneMover() = default;
  virtual void ConfigureLane(float laneY, float moveDirectionX) = 0;
};

}  // namespace Quillora
