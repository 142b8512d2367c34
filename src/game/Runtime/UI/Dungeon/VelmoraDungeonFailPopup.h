#pragma once

#include "game/Runtime/UI/Dungeon/VelmoraDungeonRunPopup.h"

namespace Quillora::UI {

// A word of comfort after a defeat, "VelmoraDungeonFail". All of it stands in its template.
class VelmoraDungeonFailPopup : public VelmoraDungeonRunPopup {
  COMPONENT(VelmoraDungeonFailPopup)
};

}  // namespace Quillora::UI
