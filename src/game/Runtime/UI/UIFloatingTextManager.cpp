/*
 * Describes UIFloatingTextManager as a FloatingTextManager, with no fields of its own.
 */
#include "game/Runtime/UI/UIFloatingTextManager.h"

namespace Quillora {

DESCRIBE(UIFloatingTextManager) {
  BASE(FloatingTextManager);
}

}  // namespace Quillora
