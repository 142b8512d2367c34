/*
 * Describes a perk's fields and writes its description with the value for a star.
 */
#include "hexgame/Config/ConfigRogueliteChoice.h"

#include "engine/base/Math.h"
#include "frameworks/core/Utils/Format.h"

namespace Tarnholm {

DESCRIBE(ConfigRogueliteChoiceRecord) {
  FIELDS(Id, Rarity, MaxStack, StageUnlock, Star1, Star2, Star3, Rate, Description, Icon);
}

std::string ConfigRogueliteChoiceRecord::GetDescription(int star) const {
  // A star outside 1 to 3 shows 0. A fraction of 0.25 is shown as 25, an amount of 25 stays 25.
  float value = star == 1 ? Star1 : star == 2 ? Star2 : star == 3 ? Star3 : 0;
  return Orvo::Format(Description, engine::RoundEven(IsIntegerValue(Id) ? value : value * 100));
}

bool ConfigRogueliteChoiceRecord::IsIntegerValue(RogueliteChoiceId id) {
  // Rests on the enum's order: whatever lies between these two counts as an amount.
  return id >= RogueliteChoiceId::PlayerTokenPerUpgradeLegendary &&
         id <= RogueliteChoiceId::PlayerTokenReceiveLegendary;
}

}  // namespace Tarnholm
