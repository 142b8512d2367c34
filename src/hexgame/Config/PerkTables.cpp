/*
 * Describes the perk tables, words a perk for its star and turns experience into a level.
 */
#include "hexgame/Config/PerkTables.h"

#include "engine/base/Math.h"
#include "frameworks/core/Utils/Format.h"

namespace Tarnholm {

DESCRIBE(ConfigRogueliteChoiceRecord) {
  FIELDS(Id, Rarity, MaxStack, StageUnlock, Star1, Star2, Star3, Rate, Description, Icon);
}
DESCRIBE(ConfigRogueliteLevelRecord) {
  FIELDS(Level, Exp);
}

std::string ConfigRogueliteChoiceRecord::GetDescription(int star) const {
  // A star outside 1 to 3 counts as 0. Fractions become percent, so 0.15 is shown as 15.
  float value = star == 1 ? Star1 : star == 2 ? Star2 : star == 3 ? Star3 : 0;
  return Orvo::Format(Description, engine::RoundEven(IsIntegerValue(Id) ? value : value * 100));
}

bool ConfigRogueliteChoiceRecord::IsIntegerValue(RogueliteChoiceId id) {
  return engine::EnumName(id).starts_with("Player");
}

// Counts rows until one needs more, so they must rise by Exp.
int ConfigRogueliteLevel::GetLevelByExp(int exp) const {
  int level = 0;
  for (const ConfigRogueliteLevelRecord& row : Records()) {
    if (row.Exp > exp) break;
    ++level;
  }
  return level;
}

}  // namespace Tarnholm
