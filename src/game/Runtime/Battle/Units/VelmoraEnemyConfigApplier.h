#pragma once

#include <string_view>

namespace TD {
class Unit;
}

namespace Quillora {

// Writes a row of the enemy table into a unit and its weapons.
struct VelmoraEnemyConfigApplier {
  // Without a row of this id, that of the unit's own id. False, and nothing changed, if there is none either.
  // Scales that aren't above 0 count as 1.
  static bool Apply(TD::Unit& unit, std::string_view enemyConfigId, float hpScale, float atkScale);
};

}  // namespace Quillora
