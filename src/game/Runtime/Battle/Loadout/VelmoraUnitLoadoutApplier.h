#pragma once

#include <memory>
#include <vector>

#include "TDFramework/Units/Unit.h"
#include "game/Runtime/Data/VelmoraItem.h"

namespace Quillora {

// Gives any unit the stats, bonuses and weapons of a list of spells, in place of those of the list before.
// For main units that have no character controller, which does it otherwise.
class VelmoraUnitLoadoutApplier {
public:
  void Apply(TD::Unit& unit, const std::shared_ptr<VelmoraItem>& spell, TD::TextId targetTeamId);
  void Apply(TD::Unit& unit, const VelmoraItems& spells, TD::TextId targetTeamId);

private:
  // What the unit was before the first spell.
  struct RuntimeState {
    engine::Ref<TD::Unit> Unit;
    double BaseMaxHp = 0;
    double BaseAttack = 0;
  };
  RuntimeState& GetOrCreateState(TD::Unit& unit);

  std::vector<RuntimeState> _states;
};

}  // namespace Quillora
