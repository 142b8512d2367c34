/*
 * Describes the manager with nothing beyond its base, FloatingTextManager.
 */
#include "hexgame/UI/UIFloatingTextManager.h"

namespace Tarnholm {

DESCRIBE(UIFloatingTextManager) {
  BASE(FloatingTextManager);
}

}  // namespace Tarnholm
