/*
 * Lists by name the constants of the enums that its header declares.
 */
#include "hexgame/Config/MenuIds.h"

namespace Tarnholm {

DESCRIBE_ENUM(ItemType, None, Coin, Gem, FeatureReward)
DESCRIBE_ENUM(TholmFeature, None, SkillTree, Troops, Battle)
DESCRIBE_ENUM(SkillId, TroopHP, TroopDMG, PowerupDMG, CoinBonus, BuildingHP, Luck, TroopLimit)

}  // namespace Tarnholm
