/*
 * Gives the ends of a dungeon run their names as text.
 */
#include "game/Runtime/Dungeon/Core/DungeonEndReason.h"

namespace Quillora::Dungeon::Core {

DESCRIBE_ENUM(DungeonEndReason, None, Completed, TimeUp, PlayerDefeated, ManualExit, InvalidConfig)

}  // namespace Quillora::Dungeon::Core
