/*
 * Lists the enemy names for the enum's description, so a new enemy must be added here too.
 */
#include "hexgame/Config/EnemyId.h"

namespace Tarnholm {

DESCRIBE_ENUM(EnemyId, None, Normal1, Range1, Elite1, Wolf, Range2, WinterWolf, Bomb1, Bird1, AxeThrower,
              RockTitan, Sandshaman, Rider1, Rider2, Elite2, Barrack, Slime)

}  // namespace Tarnholm
