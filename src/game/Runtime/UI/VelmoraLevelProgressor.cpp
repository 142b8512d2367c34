/*
 * Describes the component with nothing beyond its base, the LevelBar.
 */
#include "game/Runtime/UI/VelmoraLevelProgressor.h"

namespace Quillora::UI {

DESCRIBE(VelmoraLevelProgressor) {
  BASE(LevelBar);
}

}  // namespace Quillora::UI
