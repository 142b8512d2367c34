/*
 * Describes the defeat popup as a kind of run popup.
 */
#include "game/Runtime/UI/Dungeon/VelmoraDungeonFailPopup.h"

namespace Quillora::UI {

DESCRIBE(VelmoraDungeonFailPopup) {
  BASE(VelmoraDungeonRunPopup);
}

}  // namespace Quillora::UI
